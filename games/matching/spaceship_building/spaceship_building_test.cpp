#include "games/matching/spaceship_building/spaceship_building.h"

#include <gtest/gtest.h>

#include "core/effects/passing_stars.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "engine/test_sight.h"

namespace spaceship_building {

/// Where an item belongs, or where it does not.
Ref<PartPlace> placeFor(Play& game, const Ref<Part>& item, bool fits = true) {
    for (auto& place : game.all<PartPlace>())
        if (item->fits(*place) == fits) return place;
    return nullptr;
}

Ref<Part> nextItem(Play& game) {
    for (auto& item : game.all<Part>())
        if (item->get<Collider>()->isOn() && !item->isMoving) return item;
    return nullptr;
}

class SpaceshipBuilding : public testing::TestWithParam<int> {};

TEST_P(SpaceshipBuilding, PlaysToItsReward) {
    Play game("SpaceshipBuilding", [] { seedRandom(GetParam()); });
    auto& space = *game.first<SpaceshipBuildingGame>();
    bool firstIsSame = !space.isSameColour;  // turned over for the next ship
    game.waitFor([&] { return nextItem(game) != nullptr; });
    auto first = nextItem(game);
    game.drag(first, placeFor(game, first, false));
    game.waitFor([&] { return first->get<Collider>()->isOn() && !first->isMoving; }, 3);
    EXPECT_EQ(space.placed, 0);

    for (int ship = 0; ship < space.gameRound; ship++)
        for (int i = 0; i < 8; i++) {  // five parts, three shapes
            game.waitFor([&] { return nextItem(game) != nullptr; });
            auto item = nextItem(game);
            ASSERT_TRUE(placeFor(game, item)) << item->name();
            game.drag(item, placeFor(game, item));
            EXPECT_FALSE(item->object().isShown()) << item->name();
            EXPECT_EQ(space.isSameColour, firstIsSame == (ship == 1)) << "the second ship is coloured the other way";
        }
    game.waitFor("MiniGame");
}
INSTANTIATE_TEST_SUITE_P(Journeys, SpaceshipBuilding, testing::Range(1, 7));

/// Between the place where an item belongs and another one, so that it touches both.
Vec2 betweenPlaces(const Ref<PartPlace>& own, const Ref<PartPlace>& other) {
    for (float share = 0.1f; share < 1; share += 0.05f) {
        Vec2 spot = own->position() + (other->position() - own->position()) * share;
        auto touched = collidersInBox(spot, {1, 1});
        auto touches = [&](auto& place) { return std::ranges::find(touched, place->template get<Collider>()) != touched.end(); };
        if (touches(own) && touches(other)) return spot;
    }
    return own->position();
}

TEST(SpaceshipBuildingCases, APartFindsItsPlaceAlsoWhereItTouchesAnother) {
    Play game("SpaceshipBuilding");
    game.waitFor([&] { return nextItem(game) != nullptr; });
    auto part = nextItem(game);
    auto own = placeFor(game, part);
    auto others = game.all<PartPlace>();
    std::ranges::sort(others, {}, [&](auto& one) { return distance(one->position(), own->position()); });
    Vec2 spot = betweenPlaces(own, others[1]);
    ASSERT_NE(spot, own->position());
    game.drag(part, spot);
    EXPECT_TRUE(part->isDropped);
}

TEST(SpaceshipBuildingCases, AShapeFitsByFormAndColour) {
    Play game("SpaceshipBuilding");
    EXPECT_GT(leastDifference(game.first<SpaceshipBuildingGame>()->colours), toldApart);
    for (int i = 0; i < 5; i++) {
        game.waitFor([&] { return nextItem(game) != nullptr; });
        game.drag(nextItem(game), placeFor(game, nextItem(game)));
    }
    game.waitFor([&] { return nextItem(game) != nullptr; });
    auto shape = nextItem(game);
    ASSERT_EQ(shape->kind, Part::Type::shape);
    game.drag(shape, placeFor(game, shape, false));
    EXPECT_FALSE(shape->isDropped);
    game.waitFor([&] { return shape->get<Collider>()->isOn(); }, 3);
    EXPECT_EQ(game.first<SpaceshipBuildingGame>()->placed, 0);
    game.drag(shape, placeFor(game, shape));
    EXPECT_TRUE(shape->isDropped);
}

TEST(SpaceshipBuildingCases, PartsStayInReachAndInTheirBubblesWhenAPhoneIsFolded) {
    Play game("SpaceshipBuilding", [] { setScreenWidth(1440); });
    game.waitFor([&] { return nextItem(game) != nullptr; });
    auto part = nextItem(game);
    for (float width : {2400, 1440}) {
        setScreenWidth(width);
        game.wait(1);
        Vec2 size = part->get<Sprite>()->picture.size() * part->object().scale();
        EXPECT_LT(std::max(std::abs(size.x), size.y), 2.2f) << "is larger than its bubble at " << width;
    }
    game.drag(part, placeFor(game, part));
    EXPECT_TRUE(part->isDropped);
}

TEST(SpaceshipBuildingCases, StarsAreCaughtOnTheWay) {
    Play game("SpaceshipBuilding");
    game.wait(1.5f);
    auto star = game.first<PassingStar>();
    ASSERT_TRUE(star);
    game.tap(star);
    game.wait(0.7f);
    EXPECT_FALSE(star);
}

TEST(SpaceshipBuildingAtRandom, AnyChildCanPlayIt) { childPlays("SpaceshipBuilding", 600); }

}  // namespace spaceship_building
