#include "petcare/toyroom/toyroom.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "petcare/shop/shop.h"

namespace toyroom {

struct Playroom : Play {
    Toyroom& now = *Toyroom::instance;
    Playroom() : Play("Toyroom") { wait(0.5f); }
    float bar() {
        wait(1.6f);
        return now.progressBar->fill;
    }
    Ref<SkyBody> shown() const {
        for (auto& body : now.bodies)
            if (body->object().isShown()) return body;
        return nullptr;
    }
};

TEST(Toyroom, PlaysInFiveWaysToASmiley) {
    Playroom game;
    int smileys = GameManager::instance->gameData.TotalSmiley;
    auto ball = findObject("Ball");
    Vec2 place = ball->position();
    game.drag(ball, game.now.baby->position() + Vec2{0, 1.6f});
    EXPECT_FLOAT_EQ(game.bar(), 0.2f);
    game.wait(4);
    EXPECT_TRUE(ball->isShown());
    EXPECT_LT(distance(ball->position(), place), 0.01f);
    game.drag(findObject("MusicStick"), game.now.baby->position() + Vec2{0, 1.6f});
    EXPECT_FLOAT_EQ(game.bar(), 0.2f) << "playing counts once";
    game.tap(game.now.seat);
    EXPECT_FLOAT_EQ(game.bar(), 0.4f);
    game.drag(game.now.pear, game.now.pear->position() - Vec2{0, 2});  // or tapped, like all here
    EXPECT_FLOAT_EQ(game.bar(), 0.6f);
    game.tap(game.shown());
    EXPECT_FLOAT_EQ(game.bar(), 0.8f);
    game.tap(findObject("Tablet"));
    game.wait(0.5f);
    game.drag(findObject("Faces")->child(1), findObject("Friend")->position() + Vec2{0, 1});  // or tapped
    EXPECT_TRUE(game.now.chat->getBelow<Chat>()->mine->object().isActive());
    game.tap(findObject("EndChat"));
    game.waitFor([&] { return GameManager::instance->gameData.TotalSmiley == smileys + 1; }, 8);
    game.waitFor([&] { return game.now.coinPage->isShown(); }, 12);
    game.waitFor([&] { return !game.now.coinPage->isShown(); }, 12);
    game.wait(4);
    game.now.openChat();
    EXPECT_FALSE(game.now.help->next().thing == game.now.thought) << "it lies behind the messages";
    game.now.chat->hide();
    game.tap(findObject("MusicStick"));
    EXPECT_FLOAT_EQ(game.bar(), 0) << "the first deed only empties the bar";
    EXPECT_FALSE(game.now.thought);
}

TEST(Toyroom, OneToyAtATimeIsInThePetsHand) {
    Playroom game;
    Vec2 pet = game.now.baby->position() + Vec2{0, 1.6f};
    auto ball = findObject("Ball"), teddy = findObject("Teddy");
    game.drag(ball, pet);
    game.wait(1);
    game.drag(teddy, pet);
    EXPECT_TRUE(ball->isShown()) << "it lies on its shelf again";
    game.wait(1.7f);
    EXPECT_FALSE(teddy->isShown()) << "the ball's time is over, that of the teddy is not";
    EXPECT_TRUE(game.now.inHand->getBelow<Sprite>()->picture);
    game.wait(4);
    EXPECT_TRUE(teddy->isShown());
    EXPECT_FALSE(game.now.inHand->getBelow<Sprite>()->picture);
}

TEST(Toyroom, TheRingStackIsBuiltToItsEnd) {
    Playroom game;
    auto& pet = *game.now.baby;
    auto rings = findObject("Stacker");
    game.drag(rings, pet.position() + Vec2{0, 1.6f});
    game.wait(pet.get<Animator>()->length() - 0.5f);
    EXPECT_TRUE(pet.plays(rings->get<Toy>()->state));
    game.wait(1);
    EXPECT_TRUE(pet.plays("idle"));
}

TEST(Toyroom, AToyGoesBackIntoTheCupboardOrLiesOnTheFloor) {
    Playroom game;
    auto ball = findObject("Ball");
    Vec2 place = ball->position(), left{-3, 2}, right{4, 2};  // above the pet, which would take it
    auto carry = [&](std::vector<Vec2> way) {
        game.press(ball);
        for (Vec2 spot : way) game.moveTo(spot);
        game.lift();
        game.wait(1);
    };
    carry({left, right});
    EXPECT_GT(ball->position().x, 3);
    EXPECT_FLOAT_EQ(ball->position().y, -2.9f);
    game.tap(ball);
    game.wait(1);
    EXPECT_GT(ball->position().x, 3) << "a tap leaves it where it lies";
    carry({right, left, findObject("Car")->position()});
    EXPECT_LT(distance(ball->position(), place), 0.01f);
    game.press(place + Vec2{0.6f, 0});
    game.moveTo(left);
    game.moveTo(Vec2{game.now.cupboard->bounds().min.x + 0.2f, 0});
    game.lift();
    game.wait(1);
    EXPECT_LT(distance(ball->position(), place), 0.01f) << "the finger was over the cupboard";
}

TEST(Toyroom, TheTrainRidesAcrossTheRoomAndBack) {
    Playroom game;
    auto train = game.first<Train>();
    EXPECT_EQ(train->position().x, 5);
    game.tap(train);
    game.waitFor([&] { return train->position().x == -5; }, 5);
    game.waitFor([&] { return train->position().x == 5; }, 5);
}

TEST(Toyroom, AToyStaysInReachWhenThePhoneIsFolded) {
    Playroom game;
    setScreenWidth(2400);
    game.wait(0.1f);
    auto ball = findObject("Ball");
    game.drag(ball, Vec2{-9.5f, -3});
    game.wait(0.5f);
    ASSERT_LT(ball->position().x, -8);
    setScreenWidth(1440);
    game.wait(1);
    EXPECT_TRUE(mainCamera()->view().holds(ball->position()));
}

TEST(Toyroom, PetAndXylophoneComeBackToTheirPlacesOnAFoldedPhone) {
    Playroom game;
    setScreenWidth(2400);
    game.wait(0.2f);
    game.tap(game.now.seat);
    game.tap(game.now.musicStick);
    game.wait(1.5f);
    setScreenWidth(1440);
    game.wait(5);
    EXPECT_LT(distance(game.now.baby->position(), game.now.babyContainer->position()), 0.01f);
    EXPECT_LT(distance(game.now.musicStick->position(), game.now.musicStick->parent()->position()), 0.01f);
}

TEST(Toyroom, TheXylophoneLiesWhereItLayHoweverOftenItIsTapped) {
    Playroom game;
    Vec2 place = game.now.musicStick->position();
    for (int taps = 0; taps < 20; taps++) {
        game.tap(game.now.musicStick);
        game.wait(0.3f);
    }
    game.wait(5);
    EXPECT_LT(distance(game.now.musicStick->position(), place), 0.01f);
}

TEST(Toyroom, WhatIsBegunAnewLastsAsLongAsBefore) {
    Playroom game;
    for (int taps = 0; taps < 2; taps++) {
        game.tap(findObject("Clown"));
        game.wait(1.8f);
        EXPECT_TRUE(game.now.clown->isShown());
        EXPECT_TRUE(game.now.baby->plays("scared"));
    }
    game.tap(game.now.seat);
    game.wait(1.5f);
    game.drag(findObject("Ball"), game.now.baby->position() + Vec2{0, 1.6f});
    game.wait(1.9f);
    EXPECT_TRUE(game.now.baby->plays("throw")) << "also when it gets up from its seat";
}

TEST(Toyroom, SunMoonAndRainbowKeepTheirPlace) {
    Playroom game;
    Vec2 place = game.shown()->position();
    for (int times = 0; times < 6; times++) {
        auto before = game.shown();
        game.tap(before);
        game.wait(1.2f);
        game.now.help->hurry();
        game.wait(2);
        EXPECT_NE(game.shown(), before);
        EXPECT_EQ(game.shown()->position(), place);
    }
}

TEST(Toyroom, ThePearBringsAFriendWhoLeavesAgain) {
    Playroom game;
    game.tap(game.now.pear);
    game.wait(4);
    auto guest = game.first<PearFriend>();
    ASSERT_TRUE(guest);
    EXPECT_FALSE(game.now.pear->object().isShown());
    game.tap(guest);
    game.wait(7);
    EXPECT_FALSE(guest->object().isShown());
    EXPECT_TRUE(game.now.pear->isWorking());
}

TEST(Toyroom, TheTheatreInvitesOnceAfterItsSecondPlay) {
    Playroom game;
    auto theatre = findObject("Theatre");
    auto seePlay = [&] {
        game.tap(theatre);
        game.wait(1.5f);
        ASSERT_TRUE(game.now.theatre->isOpen);
        game.tap(theatre);
        game.wait(7);
        ASSERT_FALSE(game.now.theatre->isOpen);
    };
    seePlay();
    EXPECT_NE(game.now.help->next().thing, theatre);
    seePlay();
    EXPECT_EQ(game.now.help->next().thing, theatre);
    EXPECT_TRUE(game.now.help->isShown());
    seePlay();
    EXPECT_NE(game.now.help->next().thing, theatre);
}

/// On a tablet, where all of it stands close together.
TEST(Toyroom, NothingCoversWhatIsToBeTouched) {
    Playroom game;
    game.wait(6);
    std::vector<Ref<Object>> things;
    for (auto& one : game.all<Tappable>())
        if (!one->get<Plane>()) things.push_back(one);  // it flies past behind the pear
    for (auto& one : game.all<Toy>()) things.push_back(one);
    for (auto& thing : things) {
        Rect area = thing->get<Collider>()->bounds();
        constexpr int steps = 10;
        int reached = 0;
        for (int spot = 0; spot < steps * steps; spot++) {
            Vec2 share = (Vec2{float(spot % steps), float(spot / steps)} + Vec2{0.5f, 0.5f}) / steps;
            reached += touchableAt(area.min + area.size() * share) == thing;
        }
        constexpr int enough = 70;  // a round thing fills 78 % of its square
        EXPECT_GE(reached, enough) << thing->path();
    }
}

TEST(Toyroom, TheShopHasOtherSeats) {
    Playroom game;
    GameManager::instance->gameData.TotalSmiley = 2;
    game.tap(PetShop::instance->shopButton);
    game.wait(0.6f);
    PetShop::instance->openAt("seat");
    game.wait(0.2f);
    game.tap(findObject("Kinds")->child("seat")->allBelow<ShopItem>().at(1));
    game.tap(findObject("Buy"));
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, 0);
    EXPECT_EQ(game.now.seat->get<Sprite>()->picture, Picture("bean-bag sea=berry"));
}

TEST(Toyroom, AnyChildCanPlayIt) { childPlays("Toyroom", 400); }

}  // namespace toyroom
