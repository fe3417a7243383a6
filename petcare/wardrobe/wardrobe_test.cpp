#include "petcare/wardrobe/wardrobe.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "petcare/next_scene_thought_bubble.h"

namespace wardrobe {

struct Show : Play {
    Wardrobe& now = *Wardrobe::instance;
    Show() : Play("Wardrobe") { wait(6); }
    void open(int category) {
        tap(now.buttons.at(category));
        wait(1.6f);
    }
    void give(int item) {
        drag(now.shown->object().allBelow<DressItem>().at(item), now.baby->position() + Vec2{0, 2});
        wait(0.5f);
    }
    void call(int pet) {
        tap(now.heads.at(pet));
        wait(0.8f);
    }
    /// As many things as pay the smiley.
    void dressEverybody() {
        open(3);
        for (int i = 0; i < 17; i++) {
            if (i % 3 == 0) call(i / 3);
            give(i % 3);
        }
        waitFor([&] { return bool(now.thought) && !now.coinPage->isShown(); }, 15);
    }
    static std::string worn(int pet) {
        std::string all;
        auto& parts = Wardrobe::instance->babies.at(pet)->clothes->children();
        for (auto& part : parts)
            if (!part->get<DressedPart>()->worn().isEmpty()) all += part->name + " ";
        return all;
    }
};

TEST(Wardrobe, PlaysWithSixPetsToASmiley) {
    Show game;
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.open(1);
    for (int pet = 0; pet < 6; pet++) {
        game.call(pet);
        EXPECT_EQ(game.now.onStage, pet);
        // The fourth thing of a pet does not count, and the 17th in all is the last one.
        for (int i = 0; i < (pet < 5 ? 4 : 2); i++) game.give(i);
        game.wait(1);
        EXPECT_NEAR(game.now.progressBar->fill, pet < 5 ? 0.0555f * 3 * float(pet + 1) : 1, 0.02f);
    }
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys + 1) << "at once, should the child leave now";
    game.waitFor([&] { return bool(game.now.thought) && !game.now.coinPage->isShown(); }, 12);
    game.give(0);
    game.wait(1.2f);
    EXPECT_FALSE(game.now.thought);
    EXPECT_NEAR(game.now.progressBar->fill, 0.0555f, 0.01f);
}

TEST(Wardrobe, ThePetsThoughtLeadsToTheNextRoom) {
    Show game;
    game.dressEverybody();
    std::string room = game.now.thought->get<NextSceneThoughtBubble>()->sceneName;
    game.tap(game.now.thought);
    game.wait(0.6f);
    game.tap(findObject("Onwards"));
    game.waitFor(room, 10);
}

TEST(Wardrobe, WhoStaysByTheDevicesKeyIsShownWhatToDo) {
    Show game;
    game.dressEverybody();
    game.tap(game.now.thought);
    game.wait(0.6f);
    ASSERT_TRUE(game.now.nextGamePopUp->object().isShown());
    onBackKey();
    game.wait(0.6f);
    EXPECT_FALSE(game.now.thought);
    EXPECT_EQ(game.now.progressBar->fill, 0);
    EXPECT_TRUE(game.now.help->next().thing);
}

TEST(Wardrobe, ACostumeAndSingleThingsReplaceEachOther) {
    Show game;
    game.call(1);
    game.open(1);
    game.give(0);
    game.open(3);
    game.give(2);
    EXPECT_EQ(game.worn(1), "Shoes Hat ");
    game.open(4);
    game.give(1);
    EXPECT_EQ(game.worn(1), "Shoes Dress Hat Back ");
    EXPECT_TRUE(game.first<Companion>());
    game.open(0);
    game.give(0);
    EXPECT_EQ(game.worn(1), "Glasses ");
    game.wait(1.5f);
    EXPECT_FALSE(game.first<Companion>());
    game.call(2);
    EXPECT_EQ(game.worn(2), "");
    EXPECT_EQ(game.worn(1), "Glasses ");
    game.call(1);
    game.tap(findObject("Basket"));
    game.tap(findObject("Undress")->child("Yes"));
    EXPECT_EQ(game.worn(1), "");
}

TEST(Wardrobe, ThingsBesideThePetGoHome) {
    Show game;
    game.open(2);
    auto shirt = game.first<DressItem>();
    Vec2 home = shirt->position();
    game.drag(shirt, Vec2{-0.5f, -3});
    game.wait(1.5f);
    EXPECT_EQ(shirt->position(), home);
    EXPECT_EQ(game.worn(game.now.onStage), "");
}

TEST(Wardrobe, WhatIsHeldWhileTheDoorsCloseHangsInsideAgain) {
    Show game;
    game.open(1);
    auto hat = game.first<DressItem>();
    Vec2 home = hat->position();
    game.tap(game.now.buttons.at(2));
    game.press(home);
    game.moveTo(Vec2{0, -2});
    game.wait(1.6f);
    game.lift();
    game.open(1);
    EXPECT_EQ(hat->position(), home);
    game.give(0);
    EXPECT_EQ(game.worn(game.now.onStage), "Hat ");
}

TEST(Wardrobe, AnyChildCanPlayIt) { childPlays("Wardrobe", 400); }

}  // namespace wardrobe
