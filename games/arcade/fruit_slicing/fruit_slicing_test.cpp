#include "games/arcade/fruit_slicing/fruit_slicing.h"

#include <gtest/gtest.h>

#include <ranges>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "games/arcade/fruit_slicing/half_fruits.h"

namespace fruit_slicing {

/// One finger comes down on it and swipes on: what flies is gone a moment later.
void slice(Play& play, Ref<Sliceable> thing) {
    Vec2 place = thing->position();
    play.press(place + Vec2{-0.3f, 0.2f});
    play.moveTo(place + Vec2{1.2f, -0.8f});
    play.lift();
}

/// If it is to be alone, a stroke cuts nothing else.
Ref<Sliceable> waitFor(Play& play, bool isBomb, bool isAlone = false) {
    Ref<Sliceable> found;
    play.waitFor([&] {
        auto isInTheWay = [&](Vec2 at) {
            return std::ranges::count_if(play.all<Sliceable>(), [&](auto& one) { return distance(one->position(), at) < 3.2f; }) >
                   1;
        };
        for (auto& one : play.all<Sliceable>())
            if (Vec2 at = one->position(); one->cut && one->isBomb == isBomb && at.y > -2.2f && at.y < 3 && std::abs(at.x) < 4.5f)
                if (!isAlone || !isInTheWay(at)) found = one;
        return bool(found);
    });
    return found;
}

TEST(FruitSlicing, PlaysToItsReward) {
    Play play("FruitSlicing");
    auto& orchard = *play.first<SceneManagerFruitSlicing>();
    auto& game = *play.first<SceneManagerMatchTheHalfFruits>();
    play.waitFor([&] { return orchard.swiper->isShown(); }, 8);
    for (int i = 0; i < 4; i++) slice(play, waitFor(play, false, true));
    EXPECT_EQ(orchard.cutFruit, 4);
    EXPECT_EQ(orchard.halves.size(), 2);

    slice(play, waitFor(play, true, true));  // each seventh is a chilli
    EXPECT_EQ(orchard.cutFruit, 2);
    EXPECT_EQ(orchard.halves.size(), 1);
    EXPECT_TRUE(GameManager::instance->disableClickOnScreen);
    play.wait(2.1f);
    EXPECT_FALSE(GameManager::instance->disableClickOnScreen);

    while (orchard.cutFruit < 20) slice(play, waitFor(play, false));
    play.waitFor([&] { return orchard.canGoOn(); }, 3);
    float force = orchard.thrower->forceRangeMin;
    EXPECT_FLOAT_EQ(force, 23.2f);
    play.wait(1.5f);
    auto giant = waitFor(play, false);
    EXPECT_GT(giant->object().localScale().x, 2);
    slice(play, giant);
    play.wait(0.5f);
    play.tap(orchard.nextButton);
    play.waitFor([&] { return !game.isLocked; }, 3);
    play.wait(0.5f);

    auto other = [&](int id) {
        for (auto& one : game.fruitPart2Containers)
            if (one->fruitSpriteId == id) return one;
        return Ref<OtherHalf>();
    };
    EXPECT_FALSE(other(1)->object().isShown()) << "it begins with a single fruit";
    for (int id = 0; id < 4; id++) {
        play.drag(game.hooks[id], other(id));
        EXPECT_TRUE(game.hooks[id]->isDropped);
        if (id == 1) {
            play.press(game.hooks[2]);  // too soon
            EXPECT_FALSE(game.hooks[2]->isDragged);
            play.lift();
        }
        play.waitFor([&] { return game.counter == id + 1; }, 6);
    }
    auto& waiting = game.get<TouchEach>()->waiting();
    auto press = [&](Ref<Object> thing) {
        play.waitFor([&] { return !waiting.empty(); }, 5);
        EXPECT_EQ(waiting.front(), thing);
        play.tap(thing);
        EXPECT_TRUE(waiting.empty());
    };
    play.waitFor([&] { return waiting.size() == 4; }, 8);
    auto& kinds = objectTemplate("games/arcade/fruit")->get<Sliceable>()->kinds;
    auto chosen = std::ranges::find(kinds, game.fruitContainers[2]->picture, &FruitKind::whole);
    play.tap(game.fruitContainers[2]);
    play.wait(1.5f);
    EXPECT_EQ(game.layers[0]->colour, chosen->juice) << "what the child chooses first lies below";
    while (!waiting.empty()) {
        play.tap(waiting.front());
        play.wait(0.8f);
    }
    for (int sip = 0; sip < 4; sip++) press(game.jar);
    play.waitFor("MiniGame", 10);
}

TEST(FruitSlicing, AHookThatMissesItsHalfHangsAgain) {
    Play play("FruitSlicing");
    auto& orchard = *play.first<SceneManagerFruitSlicing>();
    auto& game = *play.first<SceneManagerMatchTheHalfFruits>();
    orchard.cutFruit = 19;
    slice(play, waitFor(play, false, true));
    play.waitFor([&] { return orchard.canGoOn(); }, 3);
    play.tap(orchard.nextButton);
    play.waitFor([&] { return !game.isLocked; }, 3);
    auto& hook = game.hooks[0];
    play.drag(hook, Vec2{-4, -2});
    play.wait(2);
    EXPECT_FALSE(hook->isDropped);
    EXPECT_NEAR(hook->rope->stretch(), hook->rope->length, 0.1f);

    auto halfOf = [&](int id) {
        return *std::ranges::find(game.fruitPart2Containers, id, [](auto& one) { return one->fruitSpriteId; });
    };
    play.drag(hook, halfOf(0));
    play.waitFor([&] { return game.counter == 1; }, 6);
    play.drag(game.hooks[1], halfOf(2));
    EXPECT_FALSE(game.hooks[1]->isDropped) << "a half of another fruit";
}

TEST(FruitSlicing, AnyChildCanPlayIt) { childPlays("FruitSlicing", 400); }

}  // namespace fruit_slicing
