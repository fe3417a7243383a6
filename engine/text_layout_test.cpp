#include "engine/text_layout.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/content.h"
#include "tools/workshop/fonts/fonts.h"

namespace {

struct Layout : testing::Test {
    static void SetUpTestSuite() { prepareFonts(contentFolder() / "fonts"); }

    TextStyle style{.font = Font("round"), .size = 1};

    std::vector<std::string> lines(const std::string& text) const {
        auto layout = layOut(text, style);
        std::vector<std::string> all{""};
        for (size_t i = 0; i + 1 < layout.carets.size(); i++) {
            if (i > 0 && layout.carets[i].place.y < layout.carets[i - 1].place.y) all.emplace_back();
            all.back() += text.substr(layout.carets[i].byte, layout.carets[i + 1].byte - layout.carets[i].byte);
        }
        return all;
    }
};

using Lines = std::vector<std::string>;

TEST_F(Layout, WrapsWhereEachLanguageMay) {
    style.side = TextSide::left;
    style.width = 5;
    EXPECT_EQ(lines("a b\nc"), (Lines{"a b\n", "c"}));
    EXPECT_EQ(lines("one two three four"), (Lines{"one two ", "three four"}));
    EXPECT_EQ(lines("Où est-ce caché ?"), (Lines{"Où est-ce ", "caché ?"}));
    EXPECT_EQ(lines("Donaudampfer"), (Lines{"Donaudam", "pfer"})) << "a word wider than a line is cut";
    EXPECT_EQ(lines("すいかもも。なし"), (Lines{"すいかも", "も。なし"})) << "no line begins with 。";
    EXPECT_EQ(lines("すいかとコーヒー"), (Lines{"すいかと", "コーヒー"})) << "nor with ー";
    EXPECT_EQ(lines("すいか とまと"), (Lines{"すいか ", "とまと"})) << "a blank is the better place";
    EXPECT_EQ(lines("大きな組み立て"), (Lines{"大きな", "組み立て"})) << "and so is the end of a phrase";
    style.side = TextSide::centre;
    EXPECT_EQ(lines("a bb cc dd ee f"), (Lines{"a bb cc ", "dd ee f"})) << "no single word is left over";
}

TEST_F(Layout, StandsWhereItIsAlignedWithCapitalsInTheMiddle) {
    for (auto [side, left] : {std::pair{TextSide::left, 0.f}, {TextSide::centre, -0.5f}, {TextSide::right, -1.f}}) {
        style.side = side;
        auto layout = layOut("HE", style);
        EXPECT_NEAR(layout.box.min.x, left * layout.box.size().x, 1e-4);
        EXPECT_NEAR(layout.glyphs[0].place.x, layout.box.min.x, 1e-4);
        auto& capital = glyphBitmap(layout.glyphs[0].id, 100);
        EXPECT_NEAR(capital.height, 70, 2);
        EXPECT_NEAR(capital.top - capital.height / 2.f + layout.glyphs[0].place.y * 100, 0, 1.5) << "pixels from the middle";
    }
}

TEST_F(Layout, ShrinksUntilItFits) {
    const std::string text = "Bitte geben Sie eine gültige E-Mail-Adresse ein.";
    for (float width : {0.f, 4.f})
        for (Vec2 fit : {Vec2{4, 0}, {0, 1.5f}, {4, 2}, {3, 0.5f}}) {
            style.width = width;
            style.fit = fit;
            auto layout = layOut(text, style);
            EXPECT_GT(layout.size, 0.05f);
            EXPECT_LE(layout.box.size().x, (fit.x > 0 ? fit.x : 99) + 1e-3);
            EXPECT_LE(layout.box.size().y, (fit.y > 0 ? fit.y : 99) + 1e-3);
        }
    style.width = 4;
    style.fit = {4, 9};
    for (auto& line : lines("Nutzungsbedingungen lesen")) EXPECT_TRUE(line.ends_with("gen ") || line == "lesen") << line;
}

TEST_F(Layout, FontsHelpEachOtherOut) {
    GlyphId unknown = layOut("□", style).glyphs.at(0).id;
    for (auto font : {"round", "japanese"}) {
        style.font = Font(font);
        for (auto text : {"Größe", "日本語"})
            for (auto& glyph : layOut(text, style).glyphs) {
                EXPECT_NE(glyph.id, unknown) << font << " " << text;
                EXPECT_GT(glyphBitmap(glyph.id, 40).width, 10) << font << " " << text;
            }
        for (auto name : {"김지우", "अनन्या", "محمد", "שרה", "ไทย", "🐮"})
            for (auto& glyph : layOut(name, style).glyphs) EXPECT_NE(glyph.id, unknown) << font << " " << name;
        EXPECT_EQ(layOut("\xf0\x92\x80\x80", style).glyphs.size(), 1u) << "what no font has shows as one sign";
    }
    EXPECT_THROW(Font("roundd"), std::invalid_argument);
}

TEST_F(Layout, CaretsStandBetweenLettersAndAreFoundByTheirPlace) {
    style.width = 5;
    const std::string text = "Zoe\xcc\x81 mag\nbitter Tee";  // an accent of its own, and two letters drawn as one
    auto layout = layOut(text, style);
    EXPECT_EQ(layout.carets.size(), 19u) << "none between e and its accent";
    for (auto& caret : layout.carets) EXPECT_EQ(layout.caretNear(caret.place + Vec2{0.01f, 0.2f}).byte, caret.byte);
    EXPECT_EQ(layout.caretAt(5).place, layout.carets[3].place);
    EXPECT_EQ(layout.caretNear({99, -99}).byte, text.size());
    EXPECT_EQ(layOut("", style).carets.size(), 1u);
}

TEST_F(Layout, EachScriptGoesItsWay) {
    for (auto [text, seen] : {std::pair{"שרה", "הרש"},
                              {"שרה לוי", "יולהרש"},
                              {"Anna (שרה לוי) 7 B", "Anna(יולהרש)7B"},
                              {"שרה Anna B לוי", "יולAnnaBהרש"},
                              {"שרה 12.5", "12.5הרש"},
                              {"שרה\nab", "הרשab"}}) {
        auto written = layOut(text, style).glyphs;
        std::ranges::stable_sort(
            written, [](auto& a, auto& b) { return a.place.y != b.place.y ? a.place.y > b.place.y : a.place.x < b.place.x; });
        std::vector<GlyphId> found, expected;
        for (auto& glyph : written) found.push_back(glyph.id);
        std::string_view all = seen;
        for (size_t i = 0, end; i < all.size(); i = end) {
            for (end = i + 1; end < all.size() && (all[end] & 0xc0) == 0x80;) end++;
            expected.push_back(layOut(all.substr(i, end - i), style).glyphs.at(0).id);
        }
        EXPECT_EQ(found, expected) << text;
    }
    auto name = layOut("שרה", style).carets;
    EXPECT_GT(name.front().place.x, name.back().place.x) << "one types to the left";
    auto arabic = layOut("محمد", style);
    EXPECT_NE(arabic.glyphs.at(0).id, layOut("م", style).glyphs.at(0).id) << "its letters join";
}

TEST_F(Layout, EveryLetterThereIsCanBeLaidOut) {
    EXPECT_EQ(lines("\U0001f1e9\U0001f1ea Kim"), (Lines{"\U0001f1e9\U0001f1ea Kim"}));
    style.width = 5;
    std::string text;
    for (uint32_t code = 1; code <= 0x10ffff; code++) {
        constexpr uint32_t surrogates = 0xd800, behind = 0xe000;
        if (code >= surrogates && code < behind) continue;
        if (code < 0x80)
            text += char(code);
        else if (code < 0x800)
            text += {char(0xc0 | code >> 6), char(0x80 | (code & 63))};
        else if (code < 0x10000)
            text += {char(0xe0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
        else
            text += {char(0xf0 | code >> 18), char(0x80 | (code >> 12 & 63)), char(0x80 | (code >> 6 & 63)),
                     char(0x80 | (code & 63))};
        if (code % 4096 && code < 0x10ffff) continue;
        ASSERT_EQ(layOut(text, style).carets.back().byte, text.size()) << "up to " << code;
        text.clear();
    }
}

TEST_F(Layout, AnyBytesCanBeLaidOut) {
    EXPECT_EQ(layOut("a\xc3", style).glyphs.size(), 2u) << "a cut letter shows as a sign";
    std::mt19937 random(7);
    for (int i = 0; i < 3000; i++) {
        std::string text(random() % 40, ' ');
        for (char& c : text) c = random() % 3 ? random() % 256 : "\n -\xe3\x81\x82"[random() % 6];
        style.width = random() % 3;
        style.fit = {float(random() % 3), float(random() % 3)};
        auto layout = layOut(text, style);
        ASSERT_EQ(layout.carets.back().byte, text.size());
        for (size_t j = 1; j < layout.carets.size(); j++) ASSERT_LE(layout.carets[j - 1].byte, layout.carets[j].byte);
        for (auto& glyph : layout.glyphs) ASSERT_TRUE(std::isfinite(glyph.place.x + glyph.place.y));
    }
}

}  // namespace
