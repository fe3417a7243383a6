#include "games/arcade/panda_slide/panda_slide.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace panda_slide {

struct PandaSlide : testing::Test {
    Play game{"PandaSlide"};
    SceneManagerPandaSlide& manager = *game.first<SceneManagerPandaSlide>();
    Ref<Panda> panda = manager.panda;
    PassingStrip& track = *panda->track;

    bool isAbove() { return panda->position().y > 0; }
    int eaten() { return panda->appleCount + panda->orangeCount; }
    void tap() { game.tap(Vec2{2, -3}); }
    void waitForHand() {
        game.waitFor([&] { return manager.tapHand->isShown(); });
    }
    /// What comes next on the panda's way, on any side.
    Ref<Sitter> next() {
        Ref<Sitter> nearest;
        for (auto& one : findAll<Collider>())
            if (auto sitter = one->get<Sitter>(); sitter && one->isOn() && one->position().x > panda->position().x - 0.8f)
                if (!nearest || sitter->position().x < nearest->position().x) nearest = sitter;
        return nearest;
    }
    /// To the food, and away from the animals.
    void steer() {
        for (auto& trick : game.all<Trick>())
            if (trick->isWaiting) return tap();
        auto sitter = next();
        if (!sitter || !panda->stopMove || sitter->position().x > panda->position().x + 3) return;
        bool isFood = bool(sitter->get<PandaSlideFood>()), isOnSameSide = (sitter->position().y > 0) == isAbove();
        if (isFood != isOnSameSide) tap();
    }
    /// Where they play now.
    Ref<Ride> ride() {
        for (auto& one : manager.rides)
            if (one->object().isShown() && one->object().localScale().x == 1 && !one->areAllLit()) return one;
        return nullptr;
    }
    void slideRound(Ref<Ride> sun) {
        Vec2 middle = sun->position(), reach{0, 1.5f};
        game.press(middle + reach);
        for (int angle = 0; angle >= -360; angle -= 8) {
            game.moveTo(middle + turned(reach, static_cast<float>(angle)));
            game.wait(0.03f);
        }
        game.lift();
    }
    /// Up to whatever still sleeps, and higher and higher on the swing.
    void touchUntilAllAreLit(Ref<Ride> ride) {
        for (int touches = 0; touches < 12 && !ride->areAllLit(); touches++) {
            auto sleeping = std::ranges::find_if(ride->stars, [](auto& star) { return !star->child(0)->isShown(); });
            game.tap((*sleeping)->position());
            game.wait(0.7f);
        }
    }
    void play(Ref<Ride> ride) {
        if (ride->object().get<SunRide>())
            slideRound(ride);
        else
            touchUntilAllAreLit(ride);
        EXPECT_TRUE(ride->areAllLit());
    }
};

TEST_F(PandaSlide, PlaysToItsReward) {
    game.wait(2.5f);
    tap();  // an impatient child taps while the panda is still coming
    EXPECT_TRUE(isAbove());
    for (bool nowAbove : {false, true, false}) {
        waitForHand();
        EXPECT_TRUE(track.stopMove);
        tap();
        EXPECT_EQ(isAbove(), nowAbove);
        EXPECT_FALSE(track.stopMove);
    }
    EXPECT_EQ(eaten(), 4);
    EXPECT_NEAR(track.moveSpeed, 1.5f + 4 * 0.15f, 0.001f);

    int ridden = 0;
    while (!manager.isFull) {
        if (auto one = ride()) {
            play(one);
            ridden++;
        }
        steer();
        game.wait(0.1f);
    }
    EXPECT_GT(eaten(), 12);
    EXPECT_EQ(ridden, 2);
    int total = eaten();
    game.waitFor([&] { return bool(ride()); }, 6);
    play(ride());
    game.waitFor([&] { return manager.lastPopUp->isShown(); }, 3);
    EXPECT_EQ(eaten(), total) << "no food comes any more";
    game.waitFor([&] { return manager.appleCountText->number->text == std::to_string(panda->appleCount); }, 8);
    handOut(game);
    game.waitFor("MiniGame", 15);
}

TEST_F(PandaSlide, AnAnimalInTheWayStopsThePandaAndTheBar) {
    for (int taps = 0; taps < 2; taps++) {
        waitForHand();
        tap();
    }
    waitForHand();
    tap();
    tap();  // back to where the caterpillar sits
    game.waitFor([&] { return track.stopMove; });
    EXPECT_EQ(panda->animationSpeed, 1.5f);
    EXPECT_EQ(panda->characterSize, 0.8f);
    EXPECT_FALSE(manager.tapHand->isShown());
    bool wasAbove = isAbove();
    float bar = manager.fillBar->fill;
    tap();
    game.wait(1.8f);
    EXPECT_EQ(isAbove(), wasAbove);
    EXPECT_EQ(manager.fillBar->fill, bar);
    game.waitFor([&] { return !track.stopMove; }, 0.3f);
}

TEST_F(PandaSlide, TheRocketWaitsForAFingerAndThenTheyGoOn) {
    for (int taps = 0; taps < 3; taps++) {
        waitForHand();
        tap();
    }
    auto rocket = copyAt(manager.rocket, panda->position() + Vec2{2.8f, 0})->get<Trick>();
    game.waitFor([&] { return rocket->isWaiting; });
    float bar = manager.fillBar->fill;
    game.wait(2);
    EXPECT_EQ(manager.fillBar->fill, bar);
    panda->decreaseSize();
    float slowest = track.moveSpeed;
    tap();
    game.wait(0.1f);
    panda->increaseSize();  // it still had something in its mouth
    game.waitFor([&] { return panda->stopMove && !track.stopMove; }, 5);
    EXPECT_GE(track.moveSpeed, slowest);
    EXPECT_TRUE(isAbove());
}

TEST_F(PandaSlide, NoAnimalSetsTheBambooGoingDuringARide) {
    for (int taps = 0; taps < 3; taps++) {
        waitForHand();
        tap();
    }
    while (manager.placeOfJourney() == 0) {
        steer();
        game.wait(0.1f);
    }
    Vec2 belly{0.4f, isAbove() ? 0.7f : -0.7f};
    copyAt(game.first<PandaSlideBamboo>()->allObstaclePrefab.at(0), panda->position() + belly);
    game.wait(4);
    EXPECT_TRUE(track.stopMove);
}

TEST_F(PandaSlide, WithoutAFingerTheyWakeEverythingByThemselves) {
    for (auto& ride : manager.rides) {
        ride->object().show();
        game.waitFor([&] { return ride->areAllLit(); }, 60);
        ride->object().hide();
    }
}

TEST(PandaSlideAtRandom, AnyChildCanPlayIt) { childPlays("PandaSlide", 600); }

}  // namespace panda_slide
