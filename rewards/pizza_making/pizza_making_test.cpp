/*
 * Plays visits by touch and checks what comes of them. Cook is the child: awaited waits until the
 * helping hand shows something, doNext does it by rubbing or tapping, and goOnUntil, goOnTo and
 * finishPizza repeat that up to a condition, so a test can run to some step and then go its own
 * way. Each Cook writes a fresh save for its scene, which a test may change first through owned.
 */
#include "rewards/pizza_making/pizza_making.h"

#include <gtest/gtest.h>

#include "core/drag/corner_play.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "engine/particles.h"
#include "engine/play.h"

namespace pizza_making {

namespace {

/// A child that does what the hand shows, one thing after the other.
struct Cook : Play {
    explicit Cook(const std::function<void(GameData&)>& owned = {})
        : Play("PizzaMaking", [&] {
              GameData data{.loadingMainmenuNotForVeryFirstTime = true};
              giveFirstRewards(data);
              if (owned) owned(data);
              SavedGame::save(data);
          }) {}
    enum { usual, hasty, hesitant } pace = usual;
    static GameData& player() { return GameManager::instance->gameData; }
    static PizzaMakingGame& kitchen() { return *PizzaMakingGame::instance; }
    static int stickers() {
        int sum = 0;
        for (int count : player().numberOfStickerToShow) sum += count;
        return sum;
    }
    /// Nothing that the kitchen does by itself takes longer.
    HelpingHand::Move awaited() {
        constexpr float longest = 13;  // with the seven seconds on the grill, whose button answers
        waitFor([] { return kitchen().help->next().thing != nullptr; }, longest);
        return kitchen().help->next();
    }
    void rub(Ref<Object> tool, Vec2 from, Vec2 to, const std::function<bool()>& until) {
        press(tool);
        // Starts with to and swings back and forth, until the tool has had enough or after 80
        // moves.
        for (int i = 0; i < 80 && !until(); i++) moveTo(i % 2 ? from : to);
        lift();
    }
    void doNext() {
        auto [thing, goal] = awaited();
        // The two tools are rubbed until their canDrag is false; the pizza is tapped at random
        // within 1.4 of its middle each way, so the pieces spread; the rest takes a plain tap.
        if (thing->get<DoughRoller>())
            rub(thing, {0, -3.3f}, {0, 0.5f}, [&] { return !thing->get<DoughRoller>()->canDrag; });
        else if (thing->get<Spoon>())
            rub(thing, kitchen().pizza->position() - Vec2{1.8f, 0.5f}, kitchen().pizza->position() + Vec2{1.8f, 0.5f},
                [&] { return !thing->get<Spoon>()->canDrag; });
        else if (thing->get<Pizza>())
            tap(thing->position() + Vec2{randomFloat(-1.4f, 1.4f), randomFloat(-1.4f, 1.4f)});
        else
            tap(thing);
        if (pace == hasty)
            for (int i = 0; i < 4; i++) tap(pointer().position());
        wait(pace == hesitant ? 7 : 0.3f);
    }
    void goOnUntil(const std::function<bool()>& until) {
        while (!until()) doNext();
    }
    /// Until this is what the hand would show.
    void goOnTo(const Ref<Object>& thing) {
        while (awaited().thing != thing) doNext();
    }
    void finishPizza() {
        int before = stickers();
        goOnUntil([] { return kitchen().book->isOpen(); });
        tap(kitchen().book->pages.at(0)->gifts.at(0));
        // The tapped sticker has closed the book and freed its lock; the next one to wait for is
        // the one deliver holds.
        goOnUntil([] { return bool(GameManager::instance->worldLock); });
        // win counts the sticker after slides, walks and three bites of about 7.5 seconds in all,
        // so 14 leave room.
        waitFor([&] { return stickers() == before + 1; }, 14);
        Ref<Object> old = &kitchen().object();
        // old turns empty when its scene is gone; only then is the instance that of the next
        // visit.
        waitFor([&] { return !old && PizzaMakingGame::instance; }, 10);
        wait(2);
    }
};

}  // namespace

TEST(PizzaMaking, TheHandRollsOnWhereverThePinWasLeft) {
    Cook child;
    child.goOnTo(child.kitchen().rollingPin);
    for (Vec2 left : {Vec2{0, -1.3f}, {0, 0.6f}}) {
        child.drag(child.kitchen().rollingPin, left);
        auto move = child.awaited();
        EXPECT_GT(distance(move.thing->position(), move.goal->position()), 1.5f);
    }
}

TEST(PizzaMaking, TheLadleStaysWithinReach) {
    Cook child;
    child.goOnUntil([&] { return child.awaited().thing->get<Spoon>() != nullptr; });
    expectNothingStaysBehindButtons(child, child.kitchen().spoon->get<Collider>());
}

TEST(PizzaMaking, OnTheWayToTheKitchenOnlyPeopleAnswer) {
    Cook child;
    auto& kitchen = Cook::kitchen();
    child.tap(kitchen.orderedPizza);
    // Counted after the order, when enterKitchen already holds worldLock, so more hearts prove
    // that the guest still answers while the album no longer does.
    size_t hearts = child.all<Particles>().size();
    child.tap(kitchen.guest);
    EXPECT_GT(child.all<Particles>().size(), hearts);
    child.tap(kitchen.album->position());
    EXPECT_FALSE(kitchen.book->isOpen());
}

TEST(PizzaMaking, PlaysFromTheOrderToANewStickerAgainAndAgain) {
    Cook child;
    for (auto pace : {Cook::usual, Cook::hasty, Cook::hesitant}) {
        child.pace = pace;
        child.finishPizza();
    }
    // Each of the three rounds wins one sticker, so the first rewards must have given 3.
    EXPECT_EQ(Cook::stickers(), 6);
}

TEST(PizzaMaking, ANewToppingIsSeenWithoutScrolling) {
    constexpr int newest = 6;  // just below those that are seen at first
    Cook child([](GameData& player) {
        // Ids start at 0, so 7 toppings make 6 the last one owned.
        player.avalableToppinsCount = newest + 1;
        player.showRewardNotification.at(static_cast<size_t>(Badge::pizza)) = true;
    });
    auto& list = *Cook::kitchen().toppingList;
    // While the list is empty each check plays one more step and yields false; the first filled
    // list ends it.
    child.waitFor([&] { return list.gifts.empty() ? (child.doNext(), false) : true; }, 60);
    child.wait(6);
    auto box = list.gifts.at(newest);
    EXPECT_TRUE(box->get<TapInvitation>());
    child.tap(box);
    EXPECT_EQ(Cook::kitchen().chosenTopping, box);
}

TEST(PizzaMaking, CheeseThatComesTooLateCountsForNothing) {
    Cook child;
    auto& kitchen = Cook::kitchen();
    child.goOnTo(kitchen.cheeseDone);
    auto cheese = kitchen.pizza->cheeseLayer->allBelow<PizzaTopping>().back();
    child.drag(cheese, Vec2{-6, 2.5f});
    child.wait(2);
    EXPECT_FALSE(cheese) << "it can be pulled off, too";
    child.tap(kitchen.cheeseDone->child(0));
    // This tap comes after the cheese was declared done; if it counted, one of the two buttons
    // could come into view.
    child.tap(kitchen.pizza->position() + Vec2{1, 1});
    child.wait(2);
    EXPECT_FALSE(kitchen.cheeseDone->isShown() || kitchen.toppingsDone->isShown());

    auto box = [&](int id) { return kitchen.toppingList->gifts.at(id); };
    child.waitFor([&] { return kitchen.help->next().thing != nullptr; });
    child.drag(box(2), kitchen.pizza->position() + Vec2{-1, 1});
    EXPECT_EQ(kitchen.putCount, 1) << "pulled out of its panel";
    auto piece = kitchen.pizza->toppingLayer->getBelow<PizzaTopping>();
    child.drag(piece, Vec2{-6, 2.5f});
    child.wait(2);
    EXPECT_FALSE(piece) << "it fell off";
    // The count is of pieces put down, so one that falls off later does not lower it.
    EXPECT_EQ(kitchen.putCount, 1);
    EXPECT_FALSE(kitchen.pizza->cheeseLayer->allBelow<PizzaTopping>().empty());
}

TEST(PizzaMaking, ADoubleTapOnTheGrillDoesNotServeThePizzaRaw) {
    Cook child;
    auto& grill = *Cook::kitchen().grill;
    child.goOnTo(grill.ovenSwitch);
    auto browning = [&](int stage) { return grill.stages.at(stage).layers.at(0)->colour.a; };
    child.tap(grill.ovenSwitch);
    child.tap(grill.ovenSwitch);
    // The second tap follows at once and must not end the baking; the third, two seconds later,
    // does.
    EXPECT_FALSE(grill.isBaked);
    child.wait(2);
    child.tap(grill.ovenSwitch);
    EXPECT_TRUE(grill.isBaked);
    float reached = browning(0);
    child.wait(3);
    EXPECT_GT(reached, 0.3f);
    EXPECT_EQ(browning(0), reached) << "it stays as brown as it is";
    EXPECT_EQ(browning(1), 0);
    child.finishPizza();
}

TEST(PizzaMaking, WhatBelongsToTheBoxCanBePulledThere) {
    Cook child;
    auto& kitchen = Cook::kitchen();
    // In the order in which the hand asks for them, since goOnTo only plays forward and would not
    // come back to one already passed.
    for (auto& thing : {kitchen.sachetBar, kitchen.tape, kitchen.stamp, Ref<Object>(kitchen.stampLine->child(0))}) {
        child.goOnTo(thing);
        child.drag(thing, kitchen.pizzaBox);
        EXPECT_NE(kitchen.help->next().thing, thing);
    }
}

TEST(PizzaMaking, OnlyStickersThatWereWonLeaveTheBook) {
    Cook child;
    auto& kitchen = Cook::kitchen();
    auto gift = [&](int id) { return kitchen.book->pages.at(0)->gifts.at(id); };
    child.tap(kitchen.album);
    child.tap(gift(0));
    EXPECT_TRUE(kitchen.book->isOpen()) << "in the shop it is only looked at";
    kitchen.book->close();
    child.goOnUntil([&] { return kitchen.book->isOpen(); });
    // Not won yet, so the book stays open even though stickers can be used now.
    child.tap(gift(1));
    EXPECT_TRUE(kitchen.book->isOpen() && !kitchen.chosenSticker);
    child.tap(gift(0));
    EXPECT_TRUE(!kitchen.book->isOpen() && kitchen.chosenSticker);
}

TEST(PizzaMaking, WhoHasAllStickersGetsTheNextPizzaAllTheSame) {
    Cook child([](GameData& player) { player.numberOfStickerToShow = {12, 12, 12}; });
    EXPECT_EQ(Cook::kitchen().book->nextSheet(), -1);
    Cook::player().numberOfStickerToShow = {12, 11, 12};
    // Only sheet 1 has one left. A random pick hits it one time in three, and otherwise the search
    // from sheet 0 finds it; nine calls very likely go both ways.
    for (int i = 0; i < 9; i++) EXPECT_EQ(Cook::kitchen().book->nextSheet(), 1);
}

TEST(PizzaMakingByChance, AnyChildCanPlayIt) { childPlays("PizzaMaking", 400); }

}  // namespace pizza_making
