/*
 * Plays the bedroom by day and by night and checks when the pet falls asleep, wakes and earns its
 * smiley. The tests go through `Night`, except for the last, which lets a child play freely. Their
 * waits are measured against the routine `sleep`, in which morning comes after about 15 seconds
 * and the reward after about 19, if nothing holds it up.
 */
#include "petcare/bedroom/bedroom.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "petcare/board/board.h"

namespace bedroom {

struct Night : Play {
    explicit Night(bool isDay) : Play("Bedroom") {
        // `started` draws day or night by chance, so the scene is opened with one seed after
        // another until the draw fits.
        for (uint64_t seed = 1; now().isDay != isDay; seed++) {
            seedRandom(seed);
            openScene("Bedroom");
            wait(0.1f);
        }
    }
    // Asked anew each time, because opening the scene again replaces the room.
    Bedroom& now() const { return *Bedroom::instance; }
    // Meets three of the four needs. By night that is enough; by day the curtain is still missing.
    void putToBed() {
        tap(now().blanket->position());
        tap(now().merryGoRound);
        tap(findObject("TableLamp"));
    }
    void tapCurtain() { tap(findObject("CurtainRight")); }
};

TEST(Bedroom, PlaysUntilThePetWakesToASmiley) {
    Night game(true);
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.putToBed();
    EXPECT_FALSE(game.now().isSleeping) << "the sun shines in";
    game.tapCurtain();
    EXPECT_TRUE(game.now().isSleeping);
    // The first dream begins after 1 second of sleep and lasts 5, so it is seen at 3.
    game.wait(3);
    EXPECT_TRUE(game.now().dreamAnim->isShown());
    game.waitFor([&] { return GameManager::instance->gameData.TotalSmiley == smileys + 1; }, 25);
    EXPECT_FALSE(game.now().has[Bedroom::isBlanketUp]);
    EXPECT_FLOAT_EQ(game.now().progressBar->fill, 1);
}

TEST(Bedroom, WhateverIsUndoneWakesThePet) {
    Night game(false);
    game.putToBed();
    EXPECT_TRUE(game.now().isSleeping) << "at night the curtains may stay open";
    game.wait(2);
    // By night this does not go through `changed`, so the pet sleeps on.
    game.tapCurtain();
    EXPECT_TRUE(game.now().isSleeping);
    game.tap(findObject("TableLamp"));
    EXPECT_FALSE(game.now().isSleeping);
    game.wait(2);
    EXPECT_TRUE(game.now().help->isShown()) << "it asks for the lamp at once";
    game.tap(findObject("TableLamp"));
    EXPECT_TRUE(game.now().isSleeping);
}

TEST(Bedroom, TheWindBlowsByNightThroughTheOpenWindow) {
    Night game(false);
    game.tapCurtain();
    game.tapCurtain();
    EXPECT_FALSE(game.now().nightWind->isShown()) << "a quick second tap undoes nothing";
    for (bool blows : {true, false}) {
        // As long as the pause in `isHasty`, so that the next tap counts again.
        game.wait(0.5f);
        game.tap(findObject("Window")->position());
        EXPECT_EQ(game.now().nightWind->isShown(), blows);
    }
}

TEST(Bedroom, WhoPaintsMeanwhileSeesTheSmileyAfterwards) {
    Night game(false);
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.putToBed();
    game.wait(2);
    EXPECT_TRUE(game.now().baby->get<AudioSource>()->isPlaying());
    game.tap(findObject("WallPicture"));
    game.wait(0.2f);
    EXPECT_FALSE(game.now().baby->get<AudioSource>()->isPlaying()) << "nobody paints well beside one who snores";
    // Outlasts the whole sleep; the routine now waits before the reward until the board is closed.
    game.wait(25);
    game.tap(game.first<BoardCard>());
    game.wait(5);
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys);
    game.tap(findObject("Ready"));
    game.wait(0.5f);
    game.tap(findObject("NotNow"));
    game.wait(2);
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys + 1);
}

TEST(Bedroom, AHastyTapInTheMorningCostsNoSmiley) {
    Night game(false);
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.putToBed();
    // The day begins together with `isMorning`, after which the lamp can no longer wake the pet.
    game.waitFor([&] { return game.now().isDay; }, 20);
    EXPECT_TRUE(game.now().curtain->hasEnded()) << "it stood open all night";
    game.wait(0.5f);
    game.tap(findObject("TableLamp"));
    game.tap(game.now().buddy);
    // Four seconds lie between morning and reward; the rest lets the buddy finish its 1.9 seconds.
    game.wait(6);
    EXPECT_EQ(game.now().buddy->state(), "idle") << "it does not go back to sleep by day";
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys + 1);
}

TEST(Bedroom, ThePetAsksForItsBlanketFirst) {
    Night game(true);
    // Falls between the sign at 3 seconds and the crying at 5; the next wait passes the second.
    game.wait(4);
    EXPECT_TRUE(game.now().baby->plays("shiver"));
    game.wait(1.5f);
    EXPECT_TRUE(game.now().baby->plays("cry"));
    EXPECT_EQ(game.now().help->next().thing, findObject("Hem"));
    EXPECT_TRUE(game.now().help->isShown());
}

TEST(Bedroom, AnyChildCanPlayIt) { childPlays("Bedroom", 600); }

}  // namespace bedroom
