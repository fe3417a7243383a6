#include "games/matching/space_rocks/space_rocks.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace space_rocks {

TEST(SpaceRocks, PlaysToItsReward) {
    Play game("SpaceRocks");
    auto& journey = *game.first<SpaceRocksManager>();
    for (int group = 0; group < 6; group++) {
        auto rocks = journey.formations[group]->child("Rocks");
        game.waitFor([&] { return rocks->child(3)->localScale().x > 0.1f; });
        game.wait(0.6f);
        auto holes = journey.formations[group]->allBelow<DropSpaceRocks>();
        ASSERT_EQ(holes.size(), 4u);
        if (group == 0) {
            auto rock = holes[0]->dragItemRef;
            Vec2 home = rock->position();
            game.drag(rock, holes[1]);
            EXPECT_FALSE(rock->get<Collider>()->isOn()) << "it cannot be taken while it flies back";
            game.wait(1.4f);
            EXPECT_NEAR(distance(rock->position(), home), 0, 1e-3);
            EXPECT_EQ(journey.blastCount, 0);
        }
        for (auto& hole : holes) game.drag(hole->dragItemRef, hole);
        game.waitFor([&] { return journey.blastCount == 4 * (group + 1); });
    }
    game.waitFor("MiniGame");
}

TEST(SpaceRocks, AnyChildCanPlayIt) { childPlays("SpaceRocks", 600); }

}  // namespace space_rocks
