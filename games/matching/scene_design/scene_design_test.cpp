/*
 * Plays the furnishing game with a simulated finger. The first test goes through all rounds: it
 * drops one thing wrongly, places the rest, then taps a placed thing and the next button until the
 * menu comes. The others reach for the bar too early and let a simulated child play.
 */
#include "games/matching/scene_design/scene_design.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace scene_design {

TEST(SceneDesign, PlaysToItsReward) {
    Play game("SceneDesign");
    auto& design = *game.first<SceneDesignGame>();
    for (int round = 1, last = design.gameRound; round <= last; round++) {
        game.wait(2.5f);
        if (round == 1) {
            auto thing = game.first<ThingInBar>();
            Vec2 home = thing->position();
            auto place = thing->place;
            EXPECT_FALSE(place->object().isShown());
            game.press(thing);
            EXPECT_TRUE(place->object().isShown()) << "its shadow shows while it is held";
            // A point on the other side of the picture, away from the place, so that the drop
            // fails.
            game.moveTo(place->position().x < 0 ? Vec2{5.5f, 3} : Vec2{-3, 4});
            game.lift();
            EXPECT_FALSE(place->object().isShown());
            game.wait(0.6f);
            EXPECT_NEAR(distance(thing->position(), home), 0, 1e-3);
        }
        // Refilled slots yield new things, so this ends only when the bar is empty.
        while (auto thing = game.first<ThingInBar>()) {
            auto place = thing->place;
            Rect slot = thing->get<Collider>()->bounds();
            Vec2 corner = slot.middle() + slot.size() * Vec2{-0.48f, 0.48f};  // beside the thing
            game.press(corner);
            // Outlasts the growth of 0.5 seconds; the distance measured next would otherwise still
            // change.
            game.wait(0.6f);
            game.moveTo(corner + place->position() - thing->position());
            game.lift();
            EXPECT_TRUE(place->isPlaced) << place->name();
            game.wait(0.2f);
        }
        EXPECT_EQ(design.level().placed, 8);
        game.waitFor([&] { return design.level().nextButton->isActive() && design.level().nextButton->get<Collider>()->isOn(); });
        game.tap(design.picture->getBelow<PlaceInPicture>());
        game.tap(design.level().nextButton);
    }
    game.waitFor("MiniGame");
}

TEST(SceneDesign, AnImpatientChildTakesNothingFromTheBarOnItsWay) {
    Play game("SceneDesign");
    auto& design = *game.first<SceneDesignGame>();
    // The bar needs a full second to arrive, so its things can't be touched yet.
    game.wait(0.9f);
    auto thing = game.first<ThingInBar>();
    game.drag(thing->position(), thing->place->position());
    EXPECT_TRUE(thing);
    EXPECT_EQ(design.level().placed, 0);
}

TEST(SceneDesign, AnyChildCanPlayIt) { childPlays("SceneDesign", 600); }

}  // namespace scene_design
