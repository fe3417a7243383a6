#include "core/localization/localization_manager.h"

#include "core/game_manager/game_manager.h"
#include "engine/content.h"
#include "engine/picture.h"

void LocalizationManager::created() {
    if (instance.get() != this) destroy();
}

void LocalizationManager::loadLocalizedText(const std::string& fileName) {
    texts.load(contentFolder() / "localization" / fileName);
    isReady = true;
    onLanguageChanged();
}

std::string LocalizationManager::getLocalizedValue(const std::string& key, const Ref<Text>& text) const {
    if (text) setFont(text);
    return texts.get(key);
}

void LocalizationManager::setFont(const Ref<Text>& text) const {
    bool isJapanese = GameManager::instance->gameData.language == static_cast<int>(Language::japanese);
    text->font = fonts.at(isJapanese ? 1 : 0);
}

void LocalizedText::created() {
    if (auto text = get<Text>(); text && key.empty()) key = text->text;
}

void LocalizedText::enabled() {
    LocalizationManager::onLanguageChanged.listen(this, &LocalizedText::translate);
    translate();
}

void LocalizedText::disabled() { LocalizationManager::onLanguageChanged.forget(this); }

/// Families would read English. Only the workshop asks: the app has what it has.
std::string LocalizedText::mistakeInScene() const {
    if (!onPictureNamed) return {};
    static LocalizedTexts all;
    static const bool isRead = all.load(contentFolder() / "localization/english.json");
    auto text = get<Text>();
    std::string words = key.empty() && text ? text->text : key;
    bool isSaidByCode = words.size() < 2;
    return !isRead || isSaidByCode || !all.get(words).empty() ? "" : "content/localization/texts.txt has no \"" + words + "\"";
}

void LocalizedText::translate() {
    auto text = get<Text>();
    if (!text || !LocalizationManager::instance) return;
    std::string translated = LocalizationManager::instance->getLocalizedValue(key, text);
    if (!translated.empty()) text->text = translated;
}
