#include "games/matching/spaceship_building/spaceship_building.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace spaceship_building {

/// Where an item belongs, or where it does not.
Ref<SpaceFunDrop> placeFor(Play& game, const Ref<SpaceFunDrag>& item, bool fits = true) {
    for (auto& place : game.all<SpaceFunDrop>())
        if (item->fits(*place) == fits) return place;
    return nullptr;
}

Ref<SpaceFunDrag> nextItem(Play& game) {
    for (auto& item : game.all<SpaceFunDrag>())
        if (item->get<Collider>()->isOn() && !item->isMoving) return item;
    return nullptr;
}

class SpaceshipBuilding : public testing::TestWithParam<int> {};

TEST_P(SpaceshipBuilding, PlaysToItsReward) {
    Play game("SpaceshipBuilding", [] { seedRandom(GetParam()); });
    auto& space = *game.first<SceneManagerSpaceFun>();
    bool firstIsSame = !space.isSameColor;  // turned over for the next ship
    game.waitFor([&] { return nextItem(game) != nullptr; });
    auto first = nextItem(game);
    game.drag(first, placeFor(game, first, false));
    game.waitFor([&] { return nextItem(game) == first; }, 3);
    EXPECT_EQ(space.counter, 0);

    for (int ship = 0; ship < space.totalRound; ship++)
        for (int i = 0; i < 8; i++) {  // five parts, three shapes
            game.waitFor([&] { return nextItem(game) != nullptr; });
            auto item = nextItem(game);
            ASSERT_TRUE(placeFor(game, item)) << item->name();
            game.drag(item, placeFor(game, item));
            EXPECT_FALSE(item->object().isShown()) << item->name();
            EXPECT_EQ(space.isSameColor, firstIsSame == (ship == 1)) << "the second ship is coloured the other way";
        }
    game.waitFor("MiniGame");
}
INSTANTIATE_TEST_SUITE_P(Journeys, SpaceshipBuilding, testing::Range(1, 7));

TEST(SpaceshipBuildingAtRandom, AnyChildCanPlayIt) { childPlays("SpaceshipBuilding", 600); }

}  // namespace spaceship_building
