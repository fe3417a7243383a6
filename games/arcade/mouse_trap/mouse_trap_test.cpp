#include "games/arcade/mouse_trap/mouse_trap.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace mouse_trap {

struct MouseTrap : testing::Test {
    Play game{"MouseTrap"};
    MouseTrapGame& town = *game.first<MouseTrapGame>();
    Kitten& cat = *town.cat;

    void tap() { game.tap(Vec2{0, 2.6f}); }
    /// A child that jumps wherever mice are coming.
    void playToTheBus() {
        while (!town.isBusHere) {
            auto homes = game.all<MouseHouse>();
            auto next = std::ranges::find_if(homes, [&](auto& one) { return one->position().x > cat.position().x + 0.5f; });
            if (next != homes.end() && !cat.isInAir && (*next)->isUp != cat.isUp) tap();
            game.wait(0.4f);
            for (auto& mouse : cat.mice) EXPECT_TRUE(mainCamera()->view().holds(mouse->position()));
        }
    }
};

TEST_F(MouseTrap, PlaysToItsReward) {
    game.waitFor([&] { return town.isMoving; }, 5);
    game.waitFor([&] { return !town.isMoving; }, 10);  // the first mice wait for a tap
    EXPECT_TRUE(cat.mice.empty());
    playToTheBus();
    EXPECT_GE(cat.mice.size(), 8u);
    if (!cat.isUp) {
        tap();
        game.wait(1);
    }
    game.wait(3);
    EXPECT_FALSE(town.isOver) << "the bus waits until the kitten is on the street";
    tap();
    game.waitFor([&] { return town.isOver; }, 3);
    game.tap(Vec2{-2, -4.7f});  // the road, where no bird can answer
    EXPECT_TRUE(findObject("Spark")) << "a finger is answered all the same";
    game.waitFor([&] { return town.countText->text == std::to_string(cat.mice.size()); }, 15);
    EXPECT_FALSE(cat.isUp);
    game.waitFor("MiniGame", 15);
}

TEST_F(MouseTrap, TwoQuickTapsAreOneJump) {
    game.wait(3);
    tap();
    game.wait(0.05f);
    tap();
    game.wait(1.5f);
    EXPECT_TRUE(cat.isUp);
    EXPECT_EQ(cat.position(), cat.upperPlace);
}

TEST_F(MouseTrap, ATapInTheAirDoesNotLeaveTheFirstMiceBehind) {
    constexpr float justBeforeItStops = 3.8f;
    game.wait(1);
    game.waitFor([&] { return town.isMoving; }, 2);
    tap();
    game.waitFor([&] {
        auto house = game.first<MouseHouse>();
        return house && house->position().x - cat.position().x < justBeforeItStops;
    });
    tap();
    game.waitFor([&] { return !town.isMoving; }, 1);
    tap();
    game.wait(1.5f);
    EXPECT_FALSE(cat.isInAir);
    EXPECT_FALSE(town.isMoving) << "the mice wait on the wall, and the kitten is on the street";
    tap();
    EXPECT_TRUE(town.isMoving);
}

TEST(MouseTrapAtRandom, AnyChildCanPlayIt) { childPlays("MouseTrap", 400); }

}  // namespace mouse_trap
