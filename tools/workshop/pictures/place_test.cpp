/*
 * Checks how texts of places and postcards are read, how versions of a postcard are chosen, and
 * that errors name file and line. Postcards are put into a library in memory under the project's
 * own, and one is rendered to measure where it is cut.
 */
#include "tools/workshop/pictures/place.h"

#include <gtest/gtest.h>

#include "engine/lines.h"
#include "tools/workshop/pictures/postcard.h"
#include "tools/workshop/pictures/render.h"
#include "tools/workshop/project.h"

namespace pictures {

// Covers what a layer hands on to its pictures and how x counts from an edge. In a view 20 wide,
// `<1` lies at 1 - 10 = -9 and `>1.5` at 10 - 1.5 = 8.5.
TEST(Place, EachLineIsAPicture) {
    auto items = readPlace(R"(# A meadow
layer far haze=0.5 drift=0.2
cloud 5 2.6 0.8 flip turn=20
layer front
tree -4 -2 leaf=sun fade=0.5
button <1 4
button >1.5 4
)");
    ASSERT_EQ(items.size(), 4);
    auto &cloud = items[0], &tree = items[1], &left = items[2], &right = items[3];
    EXPECT_EQ(cloud.layer, "far");
    EXPECT_EQ(cloud.drift, 0.2f);
    EXPECT_EQ(cloud.spec, "cloud haze=0.5");
    EXPECT_EQ(cloud.specAtScale(), "cloud 0.8 haze=0.5");
    EXPECT_EQ(cloud.at, (Vec2{5, 2.6f}));
    EXPECT_TRUE(cloud.flip);
    EXPECT_EQ(cloud.turn, -20);
    EXPECT_EQ(tree.spec, "tree leaf=sun");
    EXPECT_EQ(tree.fade, 0.5f);
    EXPECT_EQ(left.x(20), -9);
    EXPECT_EQ(right.x(20), 8.5f);
}

TEST(Postcard, HasTwoVersionsAndEndsAtItsEdges) {
    Library library(projectFolder());
    library.postcards["meadow"] = {"meadow.postcard.txt", R"(page 4 3
meadow 0 0
tree 1 0 0.5 state=swing
flower 0 -1 original
bush 0 -1 changed
)"};
    // Three of the four pictures remain in either version, as the flower and the bush exclude each
    // other.
    for (auto [isChanged, last] : {std::pair{false, "flower"}, {true, "bush"}}) {
        auto card = readPostcard(library, "meadow", isChanged);
        ASSERT_EQ(card.items.size(), 3);
        EXPECT_EQ(card.items[1].state, "swing");
        EXPECT_EQ(card.items[2].spec, last);
    }
    Svg svg;
    writePostcard(svg, library, "meadow", {});
    // The page is 4 wide, which is 400 units; at 10 pixels per 100 units that makes 40, and one
    // clear pixel on each side makes 42.
    EXPECT_EQ(render(svg.document(everything), 10, everything).width, 40 + 2)
        << "the meadow is cut off; around it is a clear pixel";
    library.postcards["meadow"].text = "tree 1 0";
    EXPECT_THROW(readPostcard(library, "meadow"), ContentError);
}

// In each text the second line is the faulty one. `turn=x` fails inside `std::stof`, which shows
// that errors of the standard library are also turned into a ContentError.
TEST(Place, ErrorsNameTheLine) {
    for (auto text : {"layer sky\ntree", "layer sky\ntree 1", "layer sky\ntree 1 2 turn=x", "layer sky\nlayer far depth=3"}) try {
            readPlace(text, "meadow.txt");
            ADD_FAILURE() << text;
        } catch (const ContentError& error) {
            EXPECT_EQ(std::string(error.what()).find("meadow.txt:2: "), 0) << error.what();
        }
}

}  // namespace pictures
