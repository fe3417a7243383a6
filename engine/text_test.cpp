#include "engine/text.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/content.h"
#include "engine/window.h"
#include "tools/workshop/fonts/fonts.h"

namespace {

struct Writing : testing::Test {
    static void SetUpTestSuite() { prepareFonts(contentFolder() / "fonts"); }
    void SetUp() override { createObject("Camera")->add<Camera>()->background = {1, 1, 1}; }
    void TearDown() override { game::reset(); }

    static Ref<Text> write(const std::string& words, Vec2 at) {
        auto text = createObject("Text")->add<Text>();
        text->text = words;
        text->size = 1;
        text->colour = {0, 0, 0};
        text->setPosition(at);
        return text;
    }
    /// The ink of a glyph, wherever it lies on the screen; false if no place shows exactly that.
    static bool showsExactly(const GlyphBitmap& glyph) {
        Texture seen = screenshot(480, 360);
        auto isAt = [&](int left, int top) {
            for (int y = 0; y < glyph.height; y++)
                for (int x = 0; x < glyph.width; x++) {
                    int light = 255 - glyph.coverage[size_t(y) * glyph.width + x];
                    if (std::abs(seen.at(left + x, top - y).r - light) > 2) return false;
                }
            return true;
        };
        for (int top = glyph.height - 1; top < seen.height(); top++)
            for (int left = 0; left + glyph.width <= seen.width(); left++)
                if (isAt(left, top)) return true;
        return false;
    }
};

TEST_F(Writing, RestingLettersLiePixelByPixelOnTheScreen) {
    auto text = write("gR", {0.123f, 0.456f});
    const auto& glyphs = text->layout().glyphs;
    EXPECT_TRUE(showsExactly(glyphBitmap(glyphs[1].id, 36)));
    text->setPosition({1.234f, -0.777f});
    screenshot(480, 360);
    EXPECT_TRUE(showsExactly(glyphBitmap(glyphs[0].id, 36))) << "once it rests at its new place";
    text->object().setLocalScale(1.1f);
    screenshot(480, 360);
    EXPECT_TRUE(showsExactly(glyphBitmap(glyphs[1].id, 40))) << "drawn anew for its new size";
}

TEST_F(Writing, ChangesShowAtOnce) {
    auto text = write("", {});
    EXPECT_EQ(text->bounds(), Rect{});
    text->text = "wide words";
    float plain = text->bounds().size().x;
    text->isBold = true;
    EXPECT_NE(text->bounds().size().x, plain);
    text->fit = {2, 0};
    EXPECT_NEAR(text->bounds().size().x, 2, 0.01f);
}

TEST_F(Writing, ManyLettersInManySizesAllFindTheirPlace) {
    auto text = write("R", {});
    for (int size = 20; size < 120; size++) {
        text->text = "ABCDEFGHIJKLMNOPQR";
        text->size = float(size) / 36;
        screenshot(480, 360);
    }
    text->text = "R";
    text->size = 100 / 36.f;
    screenshot(480, 360);
    EXPECT_TRUE(showsExactly(glyphBitmap(text->layout().glyphs[0].id, 100)));
}

}  // namespace
