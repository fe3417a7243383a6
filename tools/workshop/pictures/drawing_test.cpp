/*
 * Checks drawn pictures from the outside, by size, origin and how solid they are at places of the
 * world, and checks that mistakes are reported where they were made. Most tests draw by name; some
 * put elements straight into an Svg, or ask a Figure for its joints to learn where to look. In raw
 * elements 100 units are one unit of the world and y runs down, so a place below zero there has a
 * positive y.
 */
#include "tools/workshop/pictures/drawing.h"

#include <gtest/gtest.h>

#include "engine/lines.h"
#include "engine/test_folder.h"
#include "tools/workshop/pictures/figure.h"
#include "tools/workshop/pictures/render.h"
#include "tools/workshop/project.h"

namespace pictures {

namespace {

// Other exceptions than ContentError pass through and fail the test.
std::string errorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const ContentError& error) {
        return error.what();
    }
    return "no error";
}

/// How solid a picture is at a place of the world.
float solidity(const PictureData& picture, Vec2 place) {
    // As the origin counts from the bottom and rows from the top, y is turned over. Places outside
    // are clear, so a picture cut to its ink can be asked about any place.
    Vec2 pixel = picture.origin + place * picture.density;
    int x = pixel.x, y = picture.height - 1 - int(pixel.y);
    if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return 0;
    return picture.rgba[4 * (size_t(y) * picture.width + x) + 3] / 255.f;
}

}  // namespace

// At density 100 a paper 2x1 is 200 by 100 pixels, and one pixel of margin on each side makes 202
// by 102. The origin is the pixel of the world's zero, so a centred paper has it at 100 + 1 and 50
// + 1. A quarter turn swaps both. The bar begins at its place, with its zero at 1; in the mirror
// it ends there, at 301.
TEST(DrawnPicture, IsCutToWhatIsVisibleAroundItsPlace) {
    struct {
        const char* name;
        int width, height;
        Vec2 origin;
    } cases[] = {
        {"paper", 120, 120, {61, 61}},         {"paper 2", 240, 240, {121, 121}},
        {"paper 2x1", 200, 100, {101, 51}},    {"paper 2x1 turn=90", 100, 200, {51, 101}},
        {"bar/fill 3x0.44", 300, 44, {1, 21}}, {"bar/fill 3x0.44 flip", 300, 44, {301, 21}},
    };
    for (auto& [name, width, height, origin] : cases) {
        auto picture = draw(name, 100);
        EXPECT_EQ(picture.width, width + 2) << name;
        EXPECT_EQ(picture.height, height + 2) << name;
        EXPECT_EQ(picture.origin, origin) << name;
    }
}

// Opacities are multiplied: 0.5 * 0.4 = 0.2 for fill and element, 0.5 * 0.8 = 0.4 for group and
// child. The last rectangle names no fill and is black by default, which counts as solid like any
// other colour.
TEST(DrawnPicture, IsAsClearAsItsShapesSay) {
    struct {
        const char* shape;
        float inside, onItsLine;
    } cases[] = {
        {R"(<rect width="100" height="100" fill="#fff" opacity="0.4"/>)", 0.4f, 0},
        {R"(<rect width="100" height="100" fill="#fff" fill-opacity="0.5" opacity="0.4"/>)", 0.2f, 0},
        {R"(<rect width="100" height="100" fill="none" stroke="#fff" stroke-width="20" opacity="0.4"/>)", 0, 0.4f},
        {R"(<rect width="100" height="100" fill="#fff" stroke="#fff" stroke-width="20" opacity="0.4"/>)", 0.4f, 0.4f},
        {R"(<g stroke="#fff" stroke-width="20" opacity="0.5"><rect width="100" height="100" opacity="0.8"/></g>)", 0.4f, 0.4f},
    };
    for (auto& [shape, inside, onItsLine] : cases) {
        Svg svg;
        svg.elements = shape;
        auto picture = render(svg.document(everything), 100);
        EXPECT_NEAR(solidity(picture, {0.5f, -0.5f}), inside, 0.01) << shape;
        // A stroke 20 wide reaches 10 beyond the edge, so 5 outside it is in the line but not in
        // the fill.
        EXPECT_NEAR(solidity(picture, {-0.05f, -0.5f}), onItsLine, 0.01) << shape;
    }
}

TEST(DrawnPicture, HoldsEachSmallStrokeFarFromTheOthers) {
    Svg svg;
    svg.elements = R"(<circle r="20" fill="#fff"/><path d="M70 -8 Q73 -11 73 -15" fill="none" stroke="#fff" stroke-width="4"/>)";
    // The stroke ends at 73, -15 in the drawing, so the place 0.73, 0.14 lies just before its end,
    // well away from the circle.
    EXPECT_EQ(solidity(render(svg.document(everything), 100), {0.73f, 0.14f}), 1);
}

// Works out the hand's place from skeleton and pose, without drawing, and then looks for it in the
// pixels. Nothing may be there in the resting bear, or the place would prove nothing about the
// pose.
TEST(DrawnPicture, ShowsEachJointOfAFigureWhereThePosePutsIt) {
    std::set<std::string, std::less<>> used;
    Figure bear(library(), "bear", {}, used);
    std::vector<Affine> joints;
    bear.proportions().place(bear.skeleton().pose({"wave"}).bends, joints);
    // A little beyond the joint, measured in the joint's own directions, so that the place turns
    // with the arm.
    Vec2 hand = joints[bear.skeleton().find("hand_r")]({0, -0.15f});
    EXPECT_GT(hand.y, 1.5f);

    auto resting = draw("bear"), waving = draw("bear:wave"), mirrored = draw("bear:wave flip");
    // The lower edge of the picture is near the world's zero: the bear stands on its place.
    EXPECT_NEAR(resting.origin.y / resting.density, 0, 0.1);
    EXPECT_EQ(solidity(resting, hand), 0);
    EXPECT_EQ(solidity(waving, hand), 1);
    EXPECT_EQ(solidity(mirrored, {-hand.x, hand.y}), 1);
}

// Each side is asked for by itself and must get exactly one drawing.
TEST(DrawnPicture, HasTwoEyesAlsoWithAPatchAroundOneOfThem) {
    std::set<std::string, std::less<>> used;
    Figure puppy(library(), "puppy", {}, used);
    for (auto eye : {"eye_l", "eye_r"})
        EXPECT_EQ(puppy.added(puppy.skeleton().find(eye), "eye", "eyes-happy").all.size(), 1) << eye;
}

TEST(DrawnPicture, HasNoneOfTheEyesThatItsHeadLeavesOut) {
    std::set<std::string, std::less<>> used;
    Figure gong(library(), "gong", {}, used);
    EXPECT_TRUE(gong.added(gong.skeleton().find("eye_l"), "eye", "eyes-squeezed").all.empty());
    EXPECT_EQ(gong.added(gong.skeleton().find("eye_r"), "eye", "eyes-squeezed").all.size(), 1);
}

// Standing, the apple reaches upwards from its place, so 1.4 is in it and -0.5 below it. Centred,
// half of it lies below, and the answers change places.
TEST(DrawnPicture, OfThePackageStandsOnItsPlaceOrIsCentredThere) {
    auto standing = draw("noto:red-apple 2"), centred = draw("noto:red-apple 2 centred");
    EXPECT_EQ(solidity(standing, {0, 1.4f}), 1);
    EXPECT_EQ(solidity(standing, {0, -0.5f}), 0);
    EXPECT_EQ(solidity(centred, {0, -0.5f}), 1);
    EXPECT_EQ(solidity(centred, {0, 1.4f}), 0);
}

// An exchange that the picture has no use for is a mistake, too: coral is a colour, but the heart
// does not paint with it. Only a part of each message is compared.
TEST(DrawnPicture, SaysWhatItDoesNotKnow) {
    struct {
        const char *name, *error;
    } cases[] = {
        {"cupbord", "nothing is called cupbord"},
        {"noto:cowe", "the package has no drawing noto:cowe"},
        {"bear:wav", "bear: there is no pose wav"},
        {"tree laef=sun", "tree has no laef"},
        {"shape/heart coral=stone", "shape/heart has no coral"},
        {"tree leaf=snu", "there is no colour snu"},
        {"tree haze=0.5 air=snu", "there is no colour snu"},
        {"tree 3x2", "tree has no middle to stretch"},
    };
    for (auto& [name, error] : cases) EXPECT_NE(errorOf([&] { draw(name); }).find(error), std::string::npos) << name;
}

TEST(Drawings, MistakesAreFoundInTheirFiles) {
    Palette palette = readPalette("leaf #a6dc62 #6dbb42 #3f8f3d");
    std::string text = R"svg(<svg>
        <symbol id="apple">
            <circle r="4" fill="url(#leaf)"/>
            <circle r="4" fill="url(#laef)"/>
        </symbol>
        <symbol id="pie">
            <use href="#crust"/>
        </symbol>
    </svg>)svg";
    Drawings drawings;
    drawings.read("games/apples/apples.svg", text);
    Svg svg;
    EXPECT_EQ(errorOf([&] { write(svg, *drawings.find("apple"), palette, {}, {}); }),
              "games/apples/apples.svg:4: there is no colour laef");
    EXPECT_EQ(errorOf([&] { write(svg, *drawings.find("pie"), palette, {}, {}); }),
              "games/apples/apples.svg:7: there is no crust in this symbol, and each is drawn by itself");
    // The same text under another name, so its first symbol is already there.
    EXPECT_EQ(errorOf([&] { drawings.read("games/pears/pears.svg", text); }),
              "games/pears/pears.svg:2: apple is drawn already in games/apples/apples.svg:2");
    // The rest of the message is in the parser's words, so only its beginning is compared.
    EXPECT_EQ(errorOf([&] { drawings.read("games/plums/plums.svg", "<svg>\n<symbol</svg>"); }).find("games/plums/plums.svg:2: "),
              0);
}

// Two digits are neither the short form nor the long one.
TEST(Palette, MistakesAreFoundInTheirLines) {
    EXPECT_EQ(errorOf([] { readPalette("leaf #a6dc62 #6dbb42 #3f8f3d\nsun #fff #12 #000"); }),
              "content/palette.txt:2: #12 is no colour");
}

TEST(Cast, MistakesAreFoundInTheirLines) {
    struct {
        const char *line, *error;
    } cases[] = {
        {"size heads=2", "cast/ant.txt:2: figures have no heads to resize"},
        {"size head=big", "cast/ant.txt:2: big is no size"},
        {"build tiny", "cast/ant.txt:2: there is no such build"},
        {"antenna", "cast/ant.txt:2: figures have no antenna"},
        {"colours fur=snu", "cast/ant.txt:2: there is no colour snu"},
    };
    // A library of its own, as the test puts a wrong figure into it.
    Library library(projectFolder());
    for (auto& [line, error] : cases) {
        library.cast["ant"] = {"cast/ant.txt", readLines("body\n" + std::string(line))};
        std::set<std::string, std::less<>> used;
        EXPECT_EQ(errorOf([&] { Figure(library, "ant", {}, used); }), error);
    }
}

// The order of words makes no difference to file or source, so the second call finds its picture
// done. Another density is another source, although the name is the same.
TEST(DrawnPicture, IsDrawnAgainOnlyFromOtherSources) {
    TestFolder folder;
    EXPECT_TRUE(drawInto(folder.path, "tree leaf=sun flip"));
    EXPECT_FALSE(drawInto(folder.path, "tree flip leaf=sun"));
    EXPECT_TRUE(drawInto(folder.path, "tree flip leaf=sun", 50));
}

}  // namespace pictures
