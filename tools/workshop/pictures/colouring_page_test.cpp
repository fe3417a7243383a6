/*
 * Checks colouring pages by drawing pictures by name and reading single pixels of them. Places are
 * given in units of the world, and pixel turns them into columns and rows with the picture's own
 * origin and density, so that pictures of different sizes can be compared at the same place. The
 * names differ only in words such as uncoloured, lines or reduced=3, and mostly the plain picture
 * is what the changed one is held against.
 */
#include "tools/workshop/pictures/colouring_page.h"

#include <gtest/gtest.h>

#include "tools/workshop/pictures/drawing.h"

namespace pictures {

namespace {

/// Red, green, blue and alpha at a place of the world.
std::array<int, 4> pixel(const PictureData& picture, Vec2 place) {
    // The origin is counted from the lower left corner, but the rows are stored from the top, so y
    // is turned over. A place outside the picture reads as clear.
    Vec2 at = picture.origin + place * picture.density;
    int x = at.x, y = picture.height - 1 - int(at.y);
    if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return {};
    auto first = picture.rgba.begin() + 4 * (size_t(y) * picture.width + x);
    return {first[0], first[1], first[2], first[3]};
}

// Looks at red alone, at about 200 places between both ends. Clear places count as 0, so the way
// must stay on the paper, or the result says nothing of a line.
int darkestAlong(const PictureData& picture, Vec2 from, Vec2 to) {
    int darkest = 255;
    for (float share = 0; share <= 1; share += 0.005f) darkest = std::min(darkest, pixel(picture, mix(from, to, share))[0]);
    return darkest;
}

constexpr std::array<int, 4> white{255, 255, 255, 255}, clear{};

}  // namespace

// The flower has pink petals around a yellow middle.
constexpr Vec2 yellow{0, 1.83f}, pink{0, 2.5f};

TEST(ColouringPage, IsWhiteWithALineWhereTwoColoursMeet) {
    auto flower = draw("flower 3"), page = draw("flower 3 uncoloured"), lines = draw("flower 3 lines");
    ASSERT_NE(pixel(flower, yellow), pixel(flower, pink));
    EXPECT_EQ(pixel(page, yellow), white);
    EXPECT_EQ(pixel(page, pink), white);
    // Both ends are white, so anything dark between them must be the line.
    EXPECT_LT(darkestAlong(page, yellow, pink), 100);
    EXPECT_EQ(pixel(lines, pink), clear);
    EXPECT_EQ(page.origin, flower.origin) << "it lies exactly over the coloured one";
}

TEST(ColouringPage, HasAPartForEachColour) {
    auto petals = draw("flower 3 only=blossom"), paper = draw("flower 3 only=blossom uncoloured");
    EXPECT_GT(pixel(petals, pink)[0], pixel(petals, pink)[1]);
    EXPECT_EQ(pixel(petals, yellow), clear);
    EXPECT_EQ(pixel(paper, pink), white);
    EXPECT_EQ(pixel(paper, yellow), clear);
}

TEST(ColouringPage, HasFineLinesWhereTheColouredPictureIsSoft) {
    EXPECT_LT(draw("hill 0.2").density, fullDensity);
    EXPECT_EQ(draw("hill 0.2 uncoloured").density, fullDensity);
}

TEST(ColouringPage, GetsThinnerLinesWhenItIsReduced) {
    auto whole = draw("flower 3 uncoloured"), small = draw("flower 3 uncoloured reduced=3");
    EXPECT_EQ(small.width, whole.width / 3);
    EXPECT_EQ(pixel(small, pink / 3), white);
    // Reducing keeps the density and shrinks the picture around its origin, so the same places lie
    // at a third of their distance. Each pixel is a mean of nine, which mixes the line with the
    // white beside it.
    EXPECT_GT(darkestAlong(small, yellow / 3, pink / 3), darkestAlong(whole, yellow, pink)) << "a line is thinner than a pixel";
}

TEST(ColouringPage, ShowsItsMiddleOnEveryScreen) {
    auto wide = draw("page:farm 0.1"), middle = draw("page:farm 0.1 middle");
    EXPECT_NEAR(wide.width / wide.density, 1.94f, 0.03f);
    EXPECT_NEAR(middle.width / middle.density, 0.92f, 0.03f);
    EXPECT_EQ(pixel(middle, {0.2f, -0.2f}), pixel(wide, {0.2f, -0.2f}));
}

TEST(ColouringPage, AFrameCutsNobodyInHalf) {
    auto isCut = [](const PictureData& page) {
        // Goes down one column near the side, in steps of about a pixel (0.01 * 108 = 1.08).
        for (float y = -1.5f; y < 1.5f; y += 0.01f)
            if (pixel(page, {1.4f, y}) != clear) return true;
        return false;
    };
    EXPECT_TRUE(isCut(draw("page:ice_cream lines 0.2")));
    EXPECT_FALSE(isCut(draw("page:ice_cream lines width=14.2 0.2")));
}

}  // namespace pictures
