#include "games/halloween/spooky_cake/spooky_cake.h"

#include <gtest/gtest.h>

#include "core/hint_hand/tap_invitation.h"
#include "engine/play.h"

namespace spooky_cake {

using Item = CarriedThing;

struct SpookyCake : testing::Test {
    Play game{"SpookyCake"};
    SpookyCakeGame& kitchen = *game.first<SpookyCakeGame>();

    bool isTouchable(const Ref<Object>& thing) { return thing && thing->isShown() && thing->get<Collider>()->isOn(); }
    template <class Targets>
    Ref<Object> targetFor(const Targets& targets, float size) {
        for (auto& one : targets)
            if (one->fits(size)) return one;
        return nullptr;
    }
    /// The three ingredients of a stage, once the last one has come.
    void waitForIngredients() {
        game.waitFor([&] {
            return std::ranges::all_of(kitchen.cakeMakingItemsInstantiated, [&](auto& one) { return isTouchable(one); });
        });
    }
    void doAsShown() {
        auto [thing, target] = kitchen.help->next();
        game.drag(thing, target->position());
    }
    void mixStage() {
        int stage = kitchen.currentStage;
        waitForIngredients();
        for (size_t i = 0; i < sizes; i++) doAsShown();
        game.waitFor([&] { return kitchen.currentStage > stage || !kitchen.bowls[0]; });
    }
    bool isInviting(const Ref<Receiver>& oven) { return oven && oven->get<TapInvitation>()->isOn(); }
    void waitForOvens() {
        game.waitFor([&] { return std::ranges::all_of(kitchen.ovenInstantiated, [&](auto& one) { return isInviting(one); }); });
    }
    void fillOvensFrom(int stage) {
        kitchen.currentStage = stage;
        while (kitchen.bowls[0]) mixStage();
        game.waitFor([&] { return kitchen.ovenInstantiated[2] && isTouchable(kitchen.ovenInstantiated[2]); });
        for (size_t i = 0; i < sizes; i++) doAsShown();
    }
    void bake() {
        for (int tap = 0; tap < 3; tap++) {
            waitForOvens();
            for (auto& oven : kitchen.ovenInstantiated) game.tap(oven);
        }
        game.waitFor([&] { return kitchen.decorate->isShown(); }, 10);
    }
};

TEST_F(SpookyCake, PlaysToItsReward) {
    game.tap(Vec2{-4.1f, -2.5f});  // nothing stands there yet
    waitForIngredients();
    auto first = kitchen.cakeMakingItemsInstantiated[0];
    Vec2 home = first->position();
    game.drag(first, targetFor(kitchen.bowls, first->localScale().x == 1 ? 0.5f : 1));
    game.waitFor([&] { return isTouchable(first); });
    EXPECT_LT(distance(first->position(), home), 0.001f) << "the bowl of another size does not want it";
    EXPECT_EQ(kitchen.dropCount, 0);

    fillOvensFrom(0);
    bake();
    EXPECT_EQ(kitchen.index, 3);

    EXPECT_FALSE(kitchen.tickButton->isShown());
    game.drag(kitchen.decorateParent->child(0), kitchen.cakeInstantiated[0]);
    game.drag(kitchen.decorateParent->child(1), Vec2{-1.7f, -3});
    game.tap(findObject("arrowL"));
    game.wait(0.5f);
    game.drag(kitchen.decorateParent->child(4), kitchen.cakeInstantiated[1]);
    game.drag(kitchen.decorateParent->child(7), kitchen.cakeInstantiated[0]->position() + Vec2{0.3f, 1.2f});
    game.wait(2);
    EXPECT_EQ(game.all<CakeTopping>().size(), 3u) << "what is let go beside the cakes falls away";

    game.tap(kitchen.tickButton);
    game.waitFor([&] { return isTouchable(kitchen.cakeInstantiated[2]); });
    for (size_t i = 0; i < sizes; i++) doAsShown();
    game.waitFor("MiniGame", 12);
}

TEST_F(SpookyCake, NoOvenRunsAheadOfTheOthers) {
    fillOvensFrom(7);
    waitForOvens();
    auto& ovens = kitchen.ovenInstantiated;
    for (int i = 0; i < 5; i++) game.tap(ovens[1]);
    EXPECT_FALSE(ovens[1]->firstTapStatus);
    EXPECT_EQ(kitchen.ovenStopCount, 0) << "it bakes only when all are shut";
    game.tap(ovens[0]);
    game.tap(ovens[2]);
    waitForOvens();
    for (int i = 0; i < 5; i++) game.tap(ovens[2]);
    EXPECT_EQ(kitchen.ovenStopCount, 1);
    EXPECT_EQ(kitchen.index, 0) << "no cake comes before all have baked";
}

TEST_F(SpookyCake, AllCakesHaveTheFlavourOfTheBatterAndFindTheirGuests) {
    fillOvensFrom(6);
    std::string flavour = kitchen.cakes[kitchen.flavourIndex]->name;
    bake();
    game.drag(kitchen.decorateParent->child(2), kitchen.cakeInstantiated[2]);
    game.tap(kitchen.tickButton);
    game.waitFor([&] { return isTouchable(kitchen.cakeInstantiated[2]); });
    for (auto& cake : kitchen.cakeInstantiated) EXPECT_EQ(cake->name, flavour);

    game.drag(kitchen.cakeInstantiated[2], kitchen.animalInstantiated[0]);
    EXPECT_EQ(kitchen.cakeEatCount, 0) << "much too small for the largest guest";
    game.waitFor([&] { return isTouchable(kitchen.cakeInstantiated[2]); });
    game.drag(kitchen.cakeInstantiated[2], kitchen.animalInstantiated[2]);
    EXPECT_EQ(kitchen.cakeEatCount, 1);
}

TEST(SpookyCakeAtRandom, AnyChildCanPlayIt) { childPlays("SpookyCake", 600); }

}  // namespace spooky_cake
