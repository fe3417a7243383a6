/*
 * Plays the scene with simulated taps and time, then reads the outcome from the panda, its track
 * and the manager. The fixture's members are found through one another, so the order in which they
 * are declared matters: the manager comes out of the game, the panda out of the manager, the track
 * out of the panda. Where the way is not scripted, steer looks at the nearest thing ahead and taps
 * only if the panda is on the wrong side for it.
 */
#include "games/arcade/panda_slide/panda_slide.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"

namespace panda_slide {

struct PandaSlide : testing::Test {
    Play game{"PandaSlide"};
    PandaSlideGame& manager = *game.first<PandaSlideGame>();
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
        // A thing still counts as next until it is 0.8 behind the panda, so steer does not change
        // sides too early for the one that follows.
        for (auto& one : findAll<Collider>())
            if (auto sitter = one->get<Sitter>(); sitter && one->isOn() && one->position().x > panda->position().x - 0.8f)
                if (!nearest || sitter->position().x < nearest->position().x) nearest = sitter;
        return nearest;
    }
    /// To the food, and away from the animals.
    void steer() {
        auto sitter = next();
        if (!sitter || !panda->canTap || sitter->position().x > panda->position().x + 3) return;
        bool isFood = bool(sitter->get<Food>()), isOnSameSide = (sitter->position().y > 0) == isAbove();
        // Only two cases need a tap: food on the other side, or an animal on the same one. With an
        // animal above and the panda below, both values are false and the panda stays.
        if (isFood != isOnSameSide) tap();
    }
};

TEST_F(PandaSlide, PlaysToItsReward) {
    game.wait(2.5f);
    tap();  // an impatient child taps while the panda is still coming
    EXPECT_TRUE(isAbove());
    // The panda starts above, so three taps bring it below, above and below again.
    for (bool nowAbove : {false, true, false}) {
        waitForHand();
        EXPECT_TRUE(track.isStill);
        tap();
        EXPECT_EQ(isAbove(), nowAbove);
        EXPECT_FALSE(track.isStill);
    }
    EXPECT_EQ(eaten(), 4);
    EXPECT_NEAR(track.speed, 1.5f + 4 * 0.15f, 0.001f);

    while (!manager.isFull) {
        steer();
        game.wait(0.1f);
    }
    EXPECT_GT(eaten(), 15);
    int total = eaten();
    game.waitFor([&] { return manager.endPanel->isShown(); }, 11.1f);
    EXPECT_EQ(eaten(), total) << "no food comes any more";
    game.waitFor([&] { return manager.apples->number->text == std::to_string(panda->appleCount); }, 8);
    game.waitFor("MiniGame", 10);
}

TEST_F(PandaSlide, AnAnimalInTheWayStopsThePandaAndTheBar) {
    for (int taps = 0; taps < 2; taps++) {
        waitForHand();
        tap();
    }
    waitForHand();
    tap();
    tap();  // back to where the caterpillar sits
    game.waitFor([&] { return track.isStill; });
    EXPECT_EQ(panda->speed, 1.5f);
    EXPECT_EQ(panda->size, 0.8f);
    EXPECT_FALSE(manager.tapHand->isShown());
    bool wasAbove = isAbove();
    float bar = manager.fillBar->fill;
    tap();
    game.first<Food>()->meet(*panda);  // a bite that it has taken just before
    game.wait(1.8f);
    EXPECT_EQ(panda->anim->state(), "bumped");
    EXPECT_EQ(isAbove(), wasAbove);
    EXPECT_EQ(manager.fillBar->fill, bar);
    // The panda still looked bumped after 1.8 seconds. The track moves within 0.3 more, which
    // brackets the caterpillar's 2 seconds.
    game.waitFor([&] { return !track.isStill; }, 0.3f);
}

TEST_F(PandaSlide, TheHandShowsNoTapThatLeadsAwayFromFoodOrOntoAnAnimal) {
    waitForHand();
    tap();
    game.wait(0.5f);
    tap();  // once more, and so it is back above, where the next food and the caterpillar are
    waitForHand();
    EXPECT_TRUE(next()->get<Animal>());
    tap();
    game.wait(3);
    EXPECT_TRUE(panda->canTap) << "it has passed below";
}

TEST_F(PandaSlide, TwoFingersOfOneHandAreOneTap) {
    waitForHand();
    for (int finger : {1, 2}) {
        // The fingers come down 0.05 seconds apart and neither is lifted. A second tap would have
        // sent the panda back above.
        input::fingerDown(finger, {600.f + 100 * static_cast<float>(finger), 300});
        game.wait(0.05f);
    }
    EXPECT_FALSE(isAbove());
}

TEST(PandaSlideAtRandom, AnyChildCanPlayIt) { childPlays("PandaSlide", 600); }

}  // namespace panda_slide
