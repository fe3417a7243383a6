#include "games/arcade/fruit_slicing/fruit_slicing.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "games/arcade/fruit_slicing/half_fruits.h"

namespace fruit_slicing {

/// One finger swipes through it, in two frames.
void slice(Play& play, Ref<Sliceable> thing) {
    Vec2 place = thing->position();
    play.press(place + Vec2{-1.2f, 0.8f});
    play.moveTo(place + Vec2{1.2f, -0.8f});
    play.lift();
}

Ref<Sliceable> waitFor(Play& play, bool isBomb) {
    Ref<Sliceable> found;
    play.waitFor([&] {
        for (auto& one : play.all<Sliceable>())
            if (Vec2 at = one->position();
                one->isWhole && one->isBomb == isBomb && at.y > -2.2f && at.y < 3 && std::abs(at.x) < 4.5f)
                found = one;
        return bool(found);
    });
    return found;
}

Ref<OtherHalf> otherHalf(HalfFruitsGame& game, int kind) {
    return *std::ranges::find(game.otherHalves, kind, [](auto& one) { return one->kind; });
}

TEST(FruitSlicing, PlaysToItsReward) {
    Play play("FruitSlicing");
    auto& orchard = *play.first<FruitSlicingGame>();
    auto& game = *play.first<HalfFruitsGame>();
    play.waitFor([&] { return orchard.swiper->isShown(); }, 8);
    for (int i = 0; i < 4; i++) slice(play, waitFor(play, false));
    EXPECT_EQ(orchard.cutFruit, 4);

    slice(play, waitFor(play, true));  // the seventh is a chilli
    EXPECT_EQ(orchard.cutFruit, 2);
    EXPECT_TRUE(GameManager::instance->worldLock);
    play.wait(2.1f);
    EXPECT_FALSE(GameManager::instance->worldLock);

    while (orchard.cutFruit < 20) slice(play, waitFor(play, false));
    play.waitFor([&] { return orchard.canGoOn(); }, 3);
    EXPECT_EQ(orchard.thrower->leastSpeed, 20);
    play.tap(orchard.nextButton);
    play.waitFor([&] { return !game.isLocked; }, 3);

    play.drag(game.hooks[0], otherHalf(game, 1));  // not its half
    play.wait(2);
    EXPECT_FALSE(game.hooks[0]->isDropped);
    EXPECT_NEAR(game.hooks[0]->rope->stretch(), game.hooks[0]->rope->length, 0.1f) << "it hangs again";
    for (int id = 0; id < 4; id++) {
        play.drag(game.hooks[id], otherHalf(game, id));
        EXPECT_TRUE(game.hooks[id]->isDropped);
        if (id == 0) {
            play.press(game.hooks[1]);  // too soon
            EXPECT_FALSE(game.hooks[1]->isDragged);
            play.lift();
        }
        play.waitFor([&] { return game.wholeCount == id + 1; }, 6);
    }
    play.wait(1.3f);
    while (!game.porter->object().isShown()) {
        play.tap(game.bowl);
        play.wait(0.3f);
    }
    for (auto& fruit : game.wholeFruits)
        EXPECT_LT(fruit->object().localPosition().length(), 0.01f) << "it floats beside its place in the bowl";
    play.waitFor("MiniGame", 25);
}

TEST(FruitSlicing, TheHandGoesWithAFruitThatFliesOnAndLeadsNobodyIntoAChilli) {
    Play play("FruitSlicing");
    auto& orchard = *play.first<FruitSlicingGame>();
    auto isShown = [&] { return orchard.swiper->isShown(); };
    play.waitFor(isShown, 8);
    play.waitFor([&] { return !isShown(); }, 3);
    play.waitFor(isShown, 3);
    copyAt(orchard.thrower->bomb, orchard.swiper->position() + Vec2{1, 0});
    play.wait(0.05f);
    EXPECT_FALSE(orchard.swiper->isShown());
}

TEST(FruitSlicing, AFingerThatWasDownWhenTheAppWasPutAwayCutsNothingLater) {
    Play play("FruitSlicing");
    auto fruit = waitFor(play, false);
    fruit->fly({}, 0);
    fruit->setPosition({0, 0});
    play.press(Vec2{-3, 0});
    game::pause(true);
    game::pause(false);
    for (float beside : {3.f, -3.f, 3.f}) play.tap(Vec2{beside, 0});
    EXPECT_TRUE(fruit->isWhole);
}

TEST(FruitSlicing, WhoIsHotAndWhatFallsApartLeaveWithTheOrchard) {
    Play play("FruitSlicing");
    auto& game = *play.first<FruitSlicingGame>();
    auto fruit = waitFor(play, false);
    slice(play, fruit);
    slice(play, copyAt(game.thrower->bomb, {0, 2}, game.orchard)->get<Sliceable>());
    game.goOn();
    play.wait(1.1f);
    float gone = game.orchard->position().x;
    EXPECT_NEAR(fruit->halves[0]->object().position().x, gone, 7);
    EXPECT_NEAR(game.zaz->position().x, gone, 0.01f);
}

TEST(FruitSlicing, AHalfThatHangsBesideTheFingerIsMatchedToo) {
    Play play("FruitSlicing");
    auto& game = *play.first<HalfFruitsGame>();
    play.first<FruitSlicingGame>()->goOn();
    play.waitFor([&] { return !game.isLocked; });  // the hooks still swing widely
    play.drag(game.hooks[0], otherHalf(game, 0));
    EXPECT_TRUE(game.hooks[0]->isDropped);
}

TEST(FruitSlicing, TheWayOnIsInViewThoughTheScreenIsFoldedWhileItComes) {
    Play play("FruitSlicing");
    setScreenWidth(2400);
    auto& orchard = *play.first<FruitSlicingGame>();
    orchard.cutFruit = 19;
    slice(play, waitFor(play, false));
    play.wait(1.2f);
    setScreenWidth(1440);
    play.waitFor([&] { return orchard.canGoOn(); }, 3);
    play.tap(orchard.nextButton);
}

TEST(FruitSlicing, AnyChildCanPlayIt) { childPlays("FruitSlicing", 400); }

}  // namespace fruit_slicing
