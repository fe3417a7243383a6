/*
 * Taps a friend in the middle of various states and checks that its giggle gives way to what it
 * did before, unless the game has played something else meanwhile.
 */
#include "core/drag/onlooker.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(Onlooker, WhoIsTappedGoesOnWithWhatItDid) {
    Play game("AppleBaskets");
    auto vuv = game.first<Onlooker>();
    auto animator = vuv->get<Animator>();
    struct Case {
        std::string doing, answer;
    } cases[] = {{"dance", "giggle"}, {"idle", "giggle"}, {"walk", "walk"}};
    for (auto& one : cases) {
        animator->play(one.doing);
        game.wait(0.5f);
        game.tap(vuv);
        EXPECT_EQ(animator->state(), one.answer);
        game.wait(3);
        EXPECT_EQ(animator->state(), one.doing);
    }
    animator->play("dance");
    game.tap(vuv);
    // This replaces the giggle, so the dance from before the tap must not return; after the wave
    // comes "idle".
    animator->play("wave");  // the game goes on meanwhile
    game.wait(3);
    EXPECT_EQ(animator->state(), "idle");
}

TEST(Onlooker, EachTapIsSeenAndTheFigureGoesOnAfterTheLast) {
    Play game("AppleBaskets");
    auto vuv = game.first<Onlooker>();
    auto animator = vuv->get<Animator>();
    animator->play("dance");
    for (int taps = 0; taps < 3; taps++) {
        game.wait(0.4f);
        game.tap(vuv);
        EXPECT_EQ(animator->state(), "giggle");
        EXPECT_LT(animator->progress(), 0.1f);
    }
    // The first giggle began 0.8 seconds before the last, so its end falls before this check if a
    // giggle lasts under 4 seconds.
    game.wait(animator->length() * 0.8f);
    EXPECT_EQ(animator->state(), "giggle") << "the first tap's end is not the last one's";
    game.wait(1);
    EXPECT_EQ(animator->state(), "dance");
}
