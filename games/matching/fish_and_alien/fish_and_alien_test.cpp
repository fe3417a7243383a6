#include "games/matching/fish_and_alien/fish_and_alien.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace fish_and_alien {

Ref<BubbleOrUfo> placeFor(Play& game, Kind kind) {
    for (auto& place : game.all<BubbleOrUfo>())
        if (place->kind == kind && !place->isFilled) return place;
    return nullptr;
}

TEST(FishAndAlien, PlaysToItsReward) {
    Play game("FishAndAlien");
    auto& sorting = *game.first<SceneManagerFishAndAlienNormal>();
    for (int i = 0; i < 12; i++) {
        auto creature = sorting.allDragObject.at(i);
        game.waitFor([&] { return creature->get<Collider>()->isOn() && placeFor(game, creature->kind); });
        if (i == 0) {
            game.tap(placeFor(game, creature->kind));  // too early to send it off
            Vec2 home = creature->position();
            game.drag(creature, placeFor(game, creature->kind == Kind::Fish ? Kind::Alien : Kind::Fish));
            game.waitFor([&] { return creature->get<Collider>()->isOn(); }, 3);
            EXPECT_NEAR(distance(creature->position(), home), 0, 1e-3);
        }
        auto place = placeFor(game, creature->kind);
        game.drag(creature, place);
        EXPECT_TRUE(place->isFilled);
        EXPECT_TRUE(creature->object().parent() == place->objectPointer());
    }
    auto& both = sorting.fishAlien;
    for (float side : {4.f, 4.f, -4.f}) {
        game.waitFor([&] { return both->get<Collider>()->isWorking(); });
        EXPECT_FALSE(sorting.canMoveOut) << "until both sides have had it";
        game.drag(both, Vec2{side, 0});
    }
    game.waitFor([&] { return sorting.canMoveOut; });
    EXPECT_EQ(sorting.tapCount, 0);
    auto places = game.all<BubbleOrUfo>();
    game.tap(places[0]);
    game.tap(places[0]);  // while it is on its way
    for (size_t i = 1; i < 11; i++) {
        game.wait(0.3f);
        game.tap(places[i]);
    }
    EXPECT_EQ(sorting.tapCount, 12) << "taps count, wherever they fall";
    game.wait(1.5f);
    game.press(Vec2{-5, 2});
    game.moveTo(Vec2{-6, 3});
    game.wait(1);
    auto dancers = game.all<BubbleOrUfo>();
    auto isLeft = [](auto& one) { return one->position().x < 0; };
    EXPECT_GT(std::ranges::count_if(dancers, isLeft), 6) << "they run to the finger";
    game.moveTo(Vec2{6, 3});
    game.wait(1);
    game.lift();
    game.waitFor("MiniGame");
}

TEST(FishAndAlien, HandsTakeTurns) {
    Play game("FishAndAlien");
    auto& sorting = *game.first<SceneManagerFishAndAlienNormal>();
    for (int i = 0; i < 80; i++) {
        game.wait(0.25f);
        ASSERT_FALSE(sorting.hand->object().isShown() && sorting.hand2->object().isShown())
            << "after " << i << " quarters of a second";
    }
}

TEST(FishAndAlien, AnyChildCanPlayIt) { childPlays("FishAndAlien", 600); }

}  // namespace fish_and_alien
