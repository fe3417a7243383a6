/*
 * Plays the game through simulated fingers and checks that bowls, ovens, toppings and guests keep
 * their rules. The fixture has one helper for each part of the story, and they build on each
 * other: fillOvensFrom mixes the remaining stages and fills the ovens, then bake taps them until
 * the toppings appear. Where it can, it follows the game's own hints, so a wrong hint makes a test
 * fail too. The tests read the public state of the game, and most of them start at a late stage to
 * save time.
 */
#include "games/halloween/spooky_cake/spooky_cake.h"

#include <gtest/gtest.h>

#include "core/hint_hand/tap_invitation.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace spooky_cake {

using Item = CarriedThing;

struct SpookyCake : testing::Test {
    Play game{"SpookyCake"};
    SpookyCakeGame& kitchen = *game.first<SpookyCakeGame>();

    // A reference to something destroyed counts as not touchable.
    bool isTouchable(const Ref<Object>& thing) { return thing && thing->isShown() && thing->get<Collider>()->isOn(); }
    template <class Targets>
    Ref<Object> targetFor(const Targets& targets, float size) {
        for (auto& one : targets)
            if (one->fits(size)) return one;
        return nullptr;
    }
    /// The three ingredients of a stage, once the last one has come.
    void waitForIngredients() {
        // Ingredients that were used are gone, so this holds only when three new ones hang there.
        game.waitFor([&] { return std::ranges::all_of(kitchen.onThreads, [&](auto& one) { return isTouchable(one); }); });
    }
    void doAsShown() {
        // The move comes from nextMove, so each call also checks that the hint is one the game
        // accepts.
        auto [thing, target] = kitchen.help->next();
        game.drag(thing, target->position());
    }
    void mixStage() {
        int stage = kitchen.stage;
        waitForIngredients();
        for (size_t i = 0; i < sizes; i++) doAsShown();
        // After the last stage the number no longer rises. There the sign is that liftBowls has
        // taken the Bowl component away.
        game.waitFor([&] { return kitchen.stage > stage || !kitchen.bowls[0]; });
    }
    bool isInviting(const Ref<Oven>& oven) { return oven && oven->get<TapInvitation>()->isOn(); }
    void waitForOvens() {
        game.waitFor([&] { return std::ranges::all_of(kitchen.ovens, [&](auto& one) { return isInviting(one); }); });
    }
    void fillOvensFrom(int stage) {
        // The bowls take over a second to appear before the first ingredients are chosen, so a
        // stage set right at the start skips all earlier ones. From 6 two rounds are left, from 7
        // one.
        kitchen.stage = stage;
        while (kitchen.bowls[0]) mixStage();
        // The ovens become touchable together, so looking at one is enough.
        game.waitFor([&] { return kitchen.ovens[2] && isTouchable(kitchen.ovens[2]); });
        for (size_t i = 0; i < sizes; i++) doAsShown();
    }
    void bake() {
        // The taps shut the oven, bake and bring the cake. Each round has to wait, as no oven
        // invites before all are ready.
        for (int tap = 0; tap < 3; tap++) {
            waitForOvens();
            for (auto& oven : kitchen.ovens) game.tap(oven);
        }
        game.waitFor([&] { return kitchen.toppingTray->isShown(); }, 10);
    }
};

TEST_F(SpookyCake, PlaysToItsReward) {
    game.tap(Vec2{-4.1f, -2.5f});  // nothing stands there yet
    waitForIngredients();
    auto first = kitchen.onThreads[0];
    Vec2 home = first->position();
    // A first ingredient of 1 goes to the bowl of 0.5, and a smaller one to the bowl of 1, so it
    // never fits.
    game.drag(first, targetFor(kitchen.bowls, first->localScale().x == 1 ? 0.5f : 1));
    game.waitFor([&] { return isTouchable(first); });
    EXPECT_LT(distance(first->position(), home), 0.001f) << "the bowl of another size does not want it";
    EXPECT_EQ(kitchen.dropCount, 0);

    fillOvensFrom(0);
    bake();
    EXPECT_EQ(kitchen.cakesMade, 3);

    EXPECT_FALSE(kitchen.tickButton->isShown());
    game.drag(kitchen.toppingStrip->child(0), kitchen.madeCakes[0]);
    // The only one of the four toppings that misses the cakes, hence the three expected below.
    game.drag(kitchen.toppingStrip->child(1), Vec2{-1.7f, -3});
    game.tap(findObject("arrowL"));
    game.wait(0.5f);
    game.drag(kitchen.toppingStrip->child(4), kitchen.madeCakes[1]);
    game.drag(kitchen.toppingStrip->child(7), kitchen.madeCakes[0]->position() + Vec2{0.3f, 1.2f});
    game.wait(2);
    EXPECT_EQ(game.all<CakeTopping>().size(), 3u) << "what is let go beside the cakes falls away";

    constexpr int otherFinger = 1;
    // This finger holds a topping from before the tick until all cakes are eaten, so the whole
    // visit has to work with it down.
    input::fingerDown(otherFinger, mainCamera()->toScreen(kitchen.toppingStrip->child(4)->position()));
    game.wait(0.1f);
    game.tap(kitchen.tickButton);
    game.waitFor([&] { return isTouchable(kitchen.madeCakes[2]); });
    for (size_t i = 0; i < sizes; i++) doAsShown();
    game.wait(1);
    input::fingerUp(otherFinger);  // there is no cake left for what it holds
    game.waitFor("MiniGame", 12);
}

TEST_F(SpookyCake, NoOvenRunsAheadOfTheOthers) {
    fillOvensFrom(7);
    waitForOvens();
    auto& ovens = kitchen.ovens;
    // The first tap shuts the oven and takes back its invitation. The other four must do nothing.
    for (int i = 0; i < 5; i++) game.tap(ovens[1]);
    EXPECT_EQ(ovens[1]->stage, Oven::shut);
    EXPECT_EQ(kitchen.ovensBaking, 0) << "it bakes only when all are shut";
    game.tap(ovens[0]);
    game.tap(ovens[2]);
    waitForOvens();
    // Again just the first tap counts: one oven bakes, and the two others hold up the cakes.
    for (int i = 0; i < 5; i++) game.tap(ovens[2]);
    EXPECT_EQ(kitchen.ovensBaking, 1);
    EXPECT_EQ(kitchen.cakesMade, 0) << "no cake comes before all have baked";
}

TEST_F(SpookyCake, AllCakesHaveTheFlavourOfTheBatterAndFindTheirGuests) {
    setScreenWidth(2520);  // the longest phone
    // Starting at 6 lets the game draw a flavour; from 7 it would keep the 0 it began with.
    fillOvensFrom(6);
    std::string flavour = kitchen.cakes[kitchen.flavour]->name;
    bake();
    // The tick button comes only after a first topping.
    game.drag(kitchen.toppingStrip->child(2), kitchen.madeCakes[2]);
    game.tap(kitchen.tickButton->position());  // its middle, which has to be in the picture
    game.waitFor([&] { return isTouchable(kitchen.madeCakes[2]); });
    for (auto& cake : kitchen.madeCakes) EXPECT_EQ(cake->name, flavour);

    // guests[i] takes its size from madeCakes[i], so this cake belongs to guest 2. Refused by
    // guest 0, it has to be touchable again for the second try.
    game.drag(kitchen.madeCakes[2], kitchen.guests[0]);
    EXPECT_EQ(kitchen.cakesEaten, 0) << "much too small for the largest guest";
    game.waitFor([&] { return isTouchable(kitchen.madeCakes[2]); });
    game.drag(kitchen.madeCakes[2], kitchen.guests[2]);
    EXPECT_EQ(kitchen.cakesEaten, 1);
}

TEST_F(SpookyCake, GuestsComeOnceAlsoWhileAFingerStillHoldsATopping) {
    fillOvensFrom(7);
    bake();
    auto lollipop = kitchen.toppingStrip->child(1);
    game.drag(lollipop, kitchen.madeCakes[0]);
    game.press(lollipop);
    // Held over the cake but not let go, while the other finger taps the tick button.
    game.moveTo(kitchen.madeCakes[1]);
    constexpr int otherFinger = 1;
    input::fingerDown(otherFinger, mainCamera()->toScreen(kitchen.tickButton->position()));
    game.wait(0.1f);
    input::fingerUp(otherFinger);
    game.waitFor([&] { return !kitchen.toppingTray->isShown(); }, 1);
    game.lift();
    // Letting go this late must not bring the button back.
    EXPECT_FALSE(kitchen.tickButton->isShown());
    EXPECT_TRUE(kitchen.madeCakes[1]->getBelow<CakeTopping>()) << "it stays on the cake that it was held over";
}

TEST(SpookyCakeAtRandom, AnyChildCanPlayIt) { childPlays("SpookyCake", 600); }

}  // namespace spooky_cake
