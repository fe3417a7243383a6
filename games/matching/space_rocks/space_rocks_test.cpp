#include "games/matching/space_rocks/space_rocks.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace space_rocks {

struct SpaceRocks : testing::Test {
    Play game{"SpaceRocks"};
    SpaceRocksGame& journey = *game.first<SpaceRocksGame>();

    /// Those in view, once the last of them has grown to its full size.
    std::vector<Ref<Hollow>> hollowsInView() {
        std::vector<Ref<Hollow>> hollows;
        game.waitFor([&] {
            hollows.clear();
            for (auto& one : game.all<Hollow>())
                if (one->ownItem->object().isShown() && std::abs(one->position().x - mainCamera()->object().position().x) < 7)
                    hollows.push_back(one);
            return hollows.size() == 4 && std::ranges::all_of(hollows, [](auto& hollow) {
                       return distance(hollow->ownItem->object().scale(), hollow->object().scale()) < 0.01f;
                   });
        });
        return hollows;
    }
    void expectItFliesBack(Ref<Rock> rock, Vec2 home) {
        EXPECT_FALSE(rock->get<Collider>()->isOn()) << "it cannot be taken while it flies back";
        game.waitFor([&] { return rock->get<Collider>()->isOn(); }, 1.3f);
        EXPECT_LT(distance(rock->position(), home), 0.001f);
        EXPECT_EQ(journey.placedCount, 0);
    }
};

TEST_F(SpaceRocks, PlaysToItsReward) {
    game.tap(Vec2{1, -3});  // an impatient child
    for (int stop = 0; stop < 6; stop++) {
        auto hollows = hollowsInView();
        EXPECT_EQ(mainCamera()->object().position().x, 20.f * static_cast<float>(stop));
        for (auto& hollow : hollows) {
            game.drag(hollow->ownItem, hollow);
            EXPECT_FALSE(hollow->ownItem->object().isShown());
        }
        game.waitFor([&] { return journey.placedCount == 4 * (stop + 1); }, 1);
    }
    EXPECT_FALSE(journey.veil->isShown());
    game.waitFor([&] { return journey.fillBar->fill == 1; }, 6);
    game.waitFor("MiniGame", 10);
}

TEST_F(SpaceRocks, ARockFitsOnlyTheHollowItFellOutOf) {
    auto hollows = hollowsInView();
    auto rock = hollows[0]->ownItem;
    Vec2 home = rock->position();
    game.drag(rock, hollows[1]);
    expectItFliesBack(rock, home);
    game.drag(rock, Vec2{-3, -1});
    expectItFliesBack(rock, home);

    game.press(rock);
    game.moveTo(hollows[0]);
    game::pause(true);
    game::pause(false);
    expectItFliesBack(rock, home);
}

TEST_F(SpaceRocks, ARockThatOneHandRestsOnGoesWithTheOther) {
    auto hollow = hollowsInView()[0];
    input::fingerDown(1, mainCamera()->toScreen(hollow->ownItem->position()));
    game.wait(4);
    game.press(hollow->ownItem);
    game.moveTo(hollow);
    game.wait(0.5f);
    game.lift();
    EXPECT_FALSE(hollow->ownItem->object().isShown());
}

TEST(SpaceRocksCases, TheShipStaysWholeInViewWhenAPhoneIsFolded) {
    Play game("SpaceRocks", [] { setScreenWidth(2400); });
    game.wait(3);
    setScreenWidth(1440);
    game.wait(1);
    auto& ship = *game.first<SpaceRocksGame>()->ship;
    EXPECT_GT(boundsOf(*ship.child("Body")).min.x, mainCamera()->view().min.x);
}

TEST(SpaceRocksCases, ARockThatFliesBackFindsItsPlaceWhenAPhoneIsFolded) {
    Play game("SpaceRocks", [] { setScreenWidth(2400); });
    game.wait(4.5f);
    auto rock = game.first<Rock>();
    Vec2 place = rock->position();
    game.drag(rock, Vec2{-3, 0});
    setScreenWidth(1440);
    game.waitFor([&] { return rock->get<Collider>()->isOn(); }, 2);
    EXPECT_GT(distance(rock->homePlace, place), 0.5f) << "all lies closer together now";
    EXPECT_LT(distance(rock->position(), rock->homePlace), 0.001f);
}

TEST(SpaceRocksAtRandom, AnyChildCanPlayIt) { childPlays("SpaceRocks", 600); }

}  // namespace space_rocks
