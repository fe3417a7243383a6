#include "tools/workshop/texts/texts.h"

#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "core/localization/localized_texts.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "engine/text_layout.h"
#include "tools/workshop/fonts/fonts.h"

TEST(AppTexts, AreCompleteAndCanBeWrittenInEveryLanguage) {
    prepareFonts(contentFolder() / "fonts");
    TestFolder folder;
    prepareTexts(folder.path);
    std::set<std::string> keys;
    for (auto language : languageNames) {
        TextStyle style{.font = Font(language == "japanese" ? "japanese" : "round")};
        GlyphId unknown = layOut("□", style).glyphs.at(0).id;
        std::ifstream in(folder / (std::string(language) + ".json"));
        auto file = nlohmann::json::parse(in);
        std::set<std::string> found;
        for (auto& item : file.at("items")) {
            found.insert(item.at("key").get<std::string>());
            auto value = item.at("value").get<std::string>();
            EXPECT_NE(value, "") << language << " " << item;
            for (auto& glyph : layOut(value, style).glyphs) EXPECT_NE(glyph.id, unknown) << language << " " << item;
        }
        if (keys.empty()) keys = found;
        EXPECT_EQ(found, keys) << language;
    }
    for (auto key : {"Downloading", "0", "9", "Exit", "Open", "Tales", "Cars", "Press for 2 Seconds to ", "cookies"})
        EXPECT_TRUE(keys.contains(key)) << key;
}
