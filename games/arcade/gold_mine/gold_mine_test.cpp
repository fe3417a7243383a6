#include "games/arcade/gold_mine/gold_mine.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace gold_mine {

void waitForHook(Play& play, SceneManagerGoldMine& game) {
    play.waitFor([&] { return !game.isHookMoving; }, 20);
}

std::vector<Ref<MineFind>> stones(Play& play, SceneManagerGoldMine& game) {
    std::vector<Ref<MineFind>> seen;
    for (auto& thing : play.all<MineFind>())
        if (game.isStone(thing) && mainCamera()->view().holds(thing->position())) seen.push_back(thing);
    return seen;
}

void knock(Play& play, Ref<MineFind> stone) {
    for (int i = 0; i < 3 && stone; i++) {
        play.tap(stone);
        play.wait(0.4f);
    }
}

TEST(GoldMine, PlaysToItsReward) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    play.tap(Vec2{3, -3});
    waitForHook(play, game);
    EXPECT_EQ(play.all<MineFind>().size(), 1) << "it begins with a single treasure";

    play.tap(game.lanterns[0]);  // does not shoot
    EXPECT_FALSE(game.isHookMoving);
    EXPECT_EQ(game.lanternTapCount, 1);
    play.wait(0.5f);
    play.tap(game.lanterns[0]);
    EXPECT_EQ(game.lanternTapCount, 0);
    play.wait(0.5f);

    // Touches what the hand would show, and helps to lift what is heavy.
    auto digUntil = [&](const std::function<bool()>& isDone) {
        while (!isDone()) {
            auto asleep = stones(play, game);
            if (!asleep.empty() && game.cartObj.size() + asleep.size() >= 4) knock(play, asleep.front());
            if (auto treasure = game.help->next().thing) {
                play.press(treasure->position());
                play.wait(0.6f);
                play.moveTo(game.rope->top()->position());
                play.waitFor([&] { return !game.isHookMoving || game.isGiantFound; }, 8);
                play.lift();
            } else if (game.isGiantFound && game.rope->isOut())
                play.drag(mainCamera()->position() + Vec2{0.5f, -3}, mainCamera()->position() + Vec2{0, 1});
            play.wait(0.4f);
        }
    };
    digUntil([&] {
        if (game.cartObj.size() == 4 && !game.lanterns[0]->tap) play.tap(game.lanterns[0]);
        return game.firstPartComplete;
    });
    EXPECT_EQ(game.lanternTapCount, 0);
    EXPECT_FALSE(game.lanterns[0]->tap) << "the second part begins with all lights";
    EXPECT_TRUE(game.passenger->object().isShown());
    int before = game.total();
    digUntil([&] { return game.popUp->isShown(); });
    EXPECT_GT(game.total(), before) << "what the first part has brought is safe";
    touchAll(play);
    EXPECT_EQ(game.star.back()->picture, game.filledStar);
    play.waitFor("MiniGame", 12);
}

TEST(GoldMine, TheHookGoesWhereTheFingerPoints) {
    for (Vec2 place : {Vec2{-5, -1.5f}, Vec2{4.5f, -1.5f}}) {
        Play play("GoldMine");
        auto& game = *play.first<SceneManagerGoldMine>();
        waitForHook(play, game);
        for (auto& other : play.all<MineFind>()) other->destroy();
        auto find = copyAt(game.findPrefab, place, game.secondBackground)->get<MineFind>();
        play.wait(0.1f);
        play.tap(place);
        play.waitFor([&] { return game.cartObj.size() == 1; }, 6);
        EXPECT_EQ(game.cartObj[0], find);
    }
}

TEST(GoldMine, TheMagnetBringsTwoAtOnce) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    auto find = play.first<MineFind>(), other = copyAt(game.findPrefab, {4, -3}, game.secondBackground)->get<MineFind>();
    game.magnet->show();
    play.tap(find);
    waitForHook(play, game);
    EXPECT_EQ(game.cartObj, (std::vector<Ref<MineFind>>{find, other}));
}

TEST(GoldMine, ARatTakesTheTwoOldestFinds) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    for (int i = 0; i < 3; i++) {
        auto find = copyAt(game.findPrefab, game.firstCartPos[i]->position(), game.cartMain)->get<MineFind>();
        game.counts[0]++;
        game.cartObj.push_back(find);
    }
    auto newest = game.cartObj.back();
    auto rat = copyAt(game.ratPrefab, {0, -2}, game.secondBackground)->get<MineFind>();
    rat->spot = {0, -2};
    game.isHookMoving = true;
    game.objectCollision(rat);
    play.waitFor([&] { return !rat; }, 15);
    ASSERT_EQ(game.cartObj.size(), 1);
    EXPECT_EQ(game.cartObj[0], newest);
    EXPECT_EQ(game.counts[0], 1);
    EXPECT_FALSE(game.isHookMoving);
}

TEST(GoldMine, WhoSleepsInAStoneWakesUpByKnockingOrUnderTheHook) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    game.unearth();
    play.wait(1);
    auto asleep = stones(play, game);
    ASSERT_EQ(asleep.size(), 2);
    knock(play, asleep[0]);
    EXPECT_FALSE(asleep[0]);
    EXPECT_FALSE(game.isHookMoving) << "the hook stays for the treasure";
    game.isHookMoving = true;
    game.objectCollision(asleep[1]);
    waitForHook(play, game);
    EXPECT_FALSE(asleep[1]);
    EXPECT_EQ(game.total(), 0);
}

TEST(GoldMine, TapsHelpToReelInWhatIsHeavy) {
    float needed[2];
    for (bool isHelping : {false, true}) {
        Play play("GoldMine");
        auto& game = *play.first<SceneManagerGoldMine>();
        waitForHook(play, game);
        auto stone = copyAt(game.findPrefab, {0, -3}, game.secondBackground)->get<MineFind>();
        stone->weight = 4;
        game.isHookMoving = true;
        game.objectCollision(stone);
        float seconds = 0;
        for (; game.isHookMoving; seconds += 0.3f) isHelping ? play.tap(Vec2{0, -4}), play.wait(0.25f) : play.wait(0.3f);
        needed[isHelping] = seconds;
    }
    EXPECT_LT(needed[1], needed[0] - 1);
}

TEST(GoldMine, TheFingerPullsUpWhatHangsOnTheHook) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    for (auto& other : play.all<MineFind>()) other->destroy();
    auto find = copyAt(game.findPrefab, {0, -3}, game.secondBackground)->get<MineFind>();
    find->weight = 20;  // by itself it would take much longer
    play.press(Vec2{0, -3});
    play.waitFor([&] { return find->object().parent() == game.rope->hook(); }, 3);
    play.moveTo(game.rope->top()->position());
    play.waitFor([&] { return game.cartObj.size() == 1; }, 8);
    play.lift();
    EXPECT_EQ(game.cartObj[0], find);
}

TEST(GoldMine, WhatIsLetGoOnItsWayUpIsSoonThere) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    for (auto& other : play.all<MineFind>()) other->destroy();
    Vec2 deep{-4, -4.2f};
    auto find = copyAt(game.findPrefab, deep, game.secondBackground)->get<MineFind>();
    find->weight = 10;  // by itself it would take ten seconds
    play.press(deep);
    play.waitFor([&] { return find->object().parent() == game.rope->hook(); }, 3);
    Vec2 top = game.rope->top()->position();
    play.moveTo(top);
    play.waitFor([&] { return distance(game.rope->hook()->position(), top) < 2.4f; }, 8);
    play.lift();
    EXPECT_EQ(find->object().parent(), game.rope->hook()) << "it is still on its way";
    play.waitFor([&] { return game.cartObj.size() == 1; }, 4);
}

TEST(GoldMine, InEachPartALittleFriendIsFound) {
    Play play("GoldMine");
    auto& game = *play.first<SceneManagerGoldMine>();
    waitForHook(play, game);
    game.unearth();
    game.firstPartComplete = true;  // without any find
    copyAt(game.findPrefab, {0, -3}, game.secondBackground);
    play.tap(Vec2{0, -3});
    auto isFriend = [](auto& one) { return one->isFriend; };
    play.waitFor([&] { return std::ranges::any_of(play.all<MineFind>(), isFriend); }, 10);
}

TEST(GoldMine, WhoShootsAtRandomBringsHomeFourFinds) {
    int good = 0;
    for (int seed = 1; seed <= 10; seed++) {
        Play play("GoldMine");
        seedRandom(seed);
        auto& game = *play.first<SceneManagerGoldMine>();
        while (!game.popUp->isShown()) {
            waitForHook(play, game);
            play.wait(randomFloat(0.2f, 2));
            play.tap(mainCamera()->position() + Vec2{1, -3});
            play.waitFor([&] { return !game.isHookMoving || game.popUp->isShown(); }, 40);
        }
        good += game.total() >= 4;
    }
    EXPECT_GE(good, 8);
}

TEST(GoldMine, AnyChildCanPlayIt) { childPlays("GoldMine", 400); }

}  // namespace gold_mine
