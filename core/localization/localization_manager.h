#pragma once
#include "core/localization/localized_texts.h"
#include "engine/event.h"
#include "engine/text.h"

/// Says everything in the child's language.
class LocalizationManager : public Manager {
public:
    MANAGER(LocalizationManager, Manager, fonts)
    std::vector<Font> fonts;  ///< for all languages but japanese, and for japanese
    static inline Event<> onLanguageChanged;

    /// Such as "english.json".
    void loadLocalizedText(const std::string& fileName);
    /// Empty if there is no such key. A text that is given takes the language's font.
    std::string getLocalizedValue(const std::string& key, const Ref<Text>& text = nullptr) const;
    void setFont(const Ref<Text>& text) const;
    bool getIsReady() const { return isReady; }

    void created() override;

private:
    LocalizedTexts texts;
    bool isReady = false;
};

/// Shows the text of a key in the current language, or what the scene wrote where there is none.
class LocalizedText : public Component {
public:
    COMPONENT(LocalizedText, Component, key)
    std::string key;  ///< by default what the scene wrote

    void translate();
    void created() override;
    void enabled() override;
    void disabled() override;
    std::string mistakeInScene() const override;
};
