/*
 * Plays the bathroom with taps, strokes and waits, and checks the bar, the foam, the water and the
 * pet. All tests but the last go through a `Bath`, which starts the scene and offers the helpers.
 * The waits are part of what is tested: they are chosen against the delays of the room, such as
 * the refilling of a bottle or the ten seconds of the hot shower.
 */
#include "petcare/bathroom/bathroom.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/paint/paint_surface.h"
#include "core/pet/chosen_pet.h"
#include "engine/play.h"
#include "petcare/next_scene_thought_bubble.h"

namespace bathroom {

struct Bath : Play {
    // Bound once, after the base `Play` has been built; it does not follow when a test opens the
    // scene again.
    Bathroom& room = *Bathroom::instance;
    Bath() : Play("Bathroom") { wait(0.5f); }
    float bar() {
        // Each look at the bar costs 1.1 seconds of play, which counts for whatever else is
        // running.
        wait(1.1f);
        return room.progressBar->fill;
    }
    Ref<Toy> toy(int action) const {
        // With `true`, as a toy is hidden while the pet plays with it.
        for (auto& one : findAll<Toy>(true))
            if (one->action == action) return one;
        return nullptr;
    }
    /// Over the pet's head and back, with a thing in the hand.
    void rub(const Ref<Object>& thing) {
        // The thing stays in the hand at the end, so the caller has to lift or go on moving.
        press(thing);
        for (int strokes = 0; strokes < 2; strokes++)
            for (Vec2 place : {Vec2{-1.4f, 1.8f}, {1.4f, 1.8f}, {1.2f, 0.8f}, {-1.2f, 0.8f}, {0, 0}}) moveTo(place);
        wait(0.5f);
    }
    // Adds up how opaque the patches are. 0 means that all foam is gone; more than 5 needs at
    // least six patches, as one gives 1 at most.
    float foam() const {
        float all = 0;
        for (auto& one : this->all<Foam>()) all += one->get<Sprite>()->colour.a;
        return all;
    }
};

TEST(Bathroom, TheBottleOnTheShelfRefillsAndFillsNoBar) {
    Bath game;
    auto bottle = game.first<ShampooBottle>();
    for (int taps = 0; taps < 9; taps++) game.tap(bottle);
    // Six of the nine taps give drops; the last three fall into the refilling, which takes about
    // two seconds.
    EXPECT_EQ(bottle->dropsGiven, 6);
    EXPECT_EQ(game.bar(), 0);
    game.wait(2);
    EXPECT_EQ(bottle->dropsGiven, 0);
}

TEST(Bathroom, PlaysWithFiveThingsToASmileyAndAnotherRoom) {
    Bath game;
    auto& room = game.room;
    int smileys = GameManager::instance->gameData.TotalSmiley;
    game.tap(game.first<ShampooInHand>());
    EXPECT_FLOAT_EQ(game.bar(), 0.2f);
    game.tap(game.first<ShampooInHand>());
    EXPECT_FLOAT_EQ(game.bar(), 0.2f) << "the same thing counts once";
    game.rub(game.first<Loofah>());
    game.lift();
    EXPECT_GT(game.foam(), 5);
    // The sponge is not among the five actions, so the bar stays at one fifth.
    EXPECT_FLOAT_EQ(game.bar(), 0.2f);
    game.drag(game.first<BubbleBlower>(), Vec2{3, 2});
    for (int action : {room.boat, room.waterGun}) {
        // Taken before the first tap, which hides the toy.
        Vec2 place = game.toy(action)->get<Collider>()->bounds().middle();
        for (int taps = 0; taps < 2; taps++) game.tap(place);
        EXPECT_FALSE(game.toy(action)->object().isShown()) << "a quick second tap, where nothing lies now, ends no play";
    }
    EXPECT_TRUE(game.toy(room.boat)->object().isShown()) << "another tap puts it back";
    // Shampoo, bubbles, boat and water gun: four fifths. The duck is the last.
    EXPECT_FLOAT_EQ(game.bar(), 0.8f);
    game.tap(game.toy(room.rubberDuck));
    game.waitFor([&] { return GameManager::instance->gameData.TotalSmiley == smileys + 1; }, 5);
    game.waitFor([&] { return room.coinPage->isShown(); }, 12);
    game.waitFor([&] { return !room.coinPage->isShown(); }, 10);

    game.tap(game.first<BubbleBlower>());
    EXPECT_FLOAT_EQ(game.bar(), 0) << "all begins anew";
    EXPECT_FALSE(room.thought);
}

TEST(Bathroom, TheHandLeadsToTheSmiley) {
    Bath game;
    // Sponge, shampoo, three toys and wand make six moves; two are to spare.
    for (int moves = 0; moves < 8 && !game.room.isThoughtVisible; moves++) {
        game.waitFor([&] { return game.room.help->isShown(); }, 6);
        auto [thing, goal] = game.room.help->next();
        goal ? game.drag(thing, goal) : game.tap(thing);
    }
    EXPECT_TRUE(game.room.isThoughtVisible);
}

TEST(Bathroom, WaterTakesTheFoamAndFogsTheMirror) {
    Bath game;
    auto& room = game.room;
    Vec2 home = game.first<ShampooInHand>()->get<Collider>()->bounds().middle();
    game.rub(game.first<ShampooInHand>());
    game.moveTo(home);
    game.lift();
    EXPECT_FALSE(room.hasDone(Bathroom::shampooDrop)) << "who puts the bottle back has not tapped it";
    ASSERT_GT(game.foam(), 5);
    game.tap(room.knob);
    // At 0.1 seconds a patch, this is time for some thirty steps of `clearFoam`.
    game.wait(3);
    EXPECT_EQ(game.foam(), 0);
    auto fog = game.first<MirrorFog>();
    ASSERT_TRUE(fog);
    game.press(fog);
    game.moveTo(fog->position() + Vec2{0.4f, 0.8f});
    game.lift();
    EXPECT_GT(fog->get<PaintSurface>()->cleared, 1000);

    game.tap(room.tuvoAnimator->object().child("Face"));
    EXPECT_FALSE(room.isShowerOn) << "Tuvo stops it";
    EXPECT_TRUE(room.isHotShowerOn) << "the steam stays a while";
    // Covers what is left of the ten seconds of hot water and the half second in which the steam
    // fades.
    game.wait(10);
    EXPECT_FALSE(room.isHotShowerOn);
}

TEST(Bathroom, WhatIsOverDoesNotDisturbWhatComesNext) {
    Bath game;
    auto& room = game.room;
    game.tap(game.toy(room.waterGun));
    // This press also interrupts the water gun, long before its own time is over.
    game.tap(room.knob);
    game.wait(1.2f);
    EXPECT_FALSE(findObject("Shot")) << "the gun hangs on its hook again";
    game.wait(8);
    game.tap(game.toy(room.boat));
    // The boat is taken some 9.2 seconds after the knob was turned, so the hot water ends at 10
    // seconds, in the middle of this play.
    game.wait(2);
    EXPECT_FALSE(room.isShowerOn);
    EXPECT_TRUE(room.baby->plays("play_with_boat"));
}

TEST(Bathroom, TheTowelDriesThePet) {
    Bath game;
    game.rub(game.first<Loofah>());
    game.lift();
    game.press(game.first<Towel>());
    game.moveTo(Vec2{0, 1.8f});
    // Longer than `dryingTime`, but no water has run, so `isRinsed` is false and the release does
    // not call `dried`. Only the wiping is tested here.
    game.wait(2.5f);
    EXPECT_EQ(game.foam(), 0);
    game.lift();
    EXPECT_FALSE(game.room.isCleaningByTowel);
}

TEST(Bathroom, TheChosenPetSitsInTheTub) {
    Bath game;
    chosenPet = 2;
    // Opened anew, because the pet was chosen after `Bath` had started the scene.
    openScene("Bathroom");
    game.wait(0.1f);
    EXPECT_EQ(game.first<Pet>()->get<Figure>()->figureName(), "lamb");
}

TEST(Bathroom, AnyChildCanPlayIt) { childPlays("Bathroom", 600); }

}  // namespace bathroom
