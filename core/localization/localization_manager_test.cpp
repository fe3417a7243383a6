#include "core/localization/localization_manager.h"

#include <gtest/gtest.h>

#include "core/test_app.h"

TEST(LocalizedText, FollowsTheLanguage) {
    Font round("round"), japanese("japanese");
    TestApp app;
    app.writeText("localization/english.json", R"({"items":[{"key":"Yes","value":"Yes"}]})");
    app.writeText("localization/japanese.json", R"({"items":[{"key":"Yes","value":"はい"}]})");
    LocalizationManager::instance->fonts = {round, japanese};
    auto write = [](const char* words) {
        auto text = createObject("Text")->add<Text>();
        text->text = words;
        text->object().add<LocalizedText>();
        return text;
    };
    auto translated = write("Yes"), unknown = write("Maybe"), hidden = write("Yes");
    hidden->object().hide();
    for (auto [language, yes, font] : {std::tuple{Language::japanese, "はい", japanese}, {Language::english, "Yes", round}}) {
        GameManager::instance->gameData.language = static_cast<int>(language);
        GameManager::instance->setLanguageFile();
        hidden->object().show();
        for (auto& [text, words] : {std::pair{translated, yes}, {unknown, "Maybe"}, {hidden, yes}}) {
            EXPECT_EQ(text->text, words);
            EXPECT_EQ(text->font, font);
        }
        hidden->object().hide();
    }
}
