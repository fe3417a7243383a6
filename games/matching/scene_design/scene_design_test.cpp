#include "games/matching/scene_design/scene_design.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/touch.h"

namespace scene_design {

Ref<PlaceInPicture> placeOf(const SceneManagerSceneDesign& game, int id) {
    for (auto& place : game.levelObject->allBelow<PlaceInPicture>(true))
        if (place->id == id) return place;
    return nullptr;
}

/// Puts the narrowest thing onto the broadest one, and carries that through the picture.
void rideAbout(Play& game, const SceneManagerSceneDesign& design) {
    auto all = design.levelObject->allBelow<PlaceInPicture>();
    auto [rider, mount] =
        std::ranges::minmax_element(all, {}, [](auto& one) { return boundsOf(*one->object().child(0)).size().x; });
    game.drag(*rider, boundsOf(*(*mount)->object().child(0)).middle());
    game.wait(0.5f);
    Vec2 seat = (*rider)->position() - (*mount)->position();
    game.press(*mount);
    Vec2 from = pointer().position(), to{from.x < 0 ? 3.f : -3.f, 1};
    for (int step = 1; step <= 4; step++) {
        game.moveTo(mix(from, to, static_cast<float>(step) / 4));
        game.wait(0.25f);
    }
    EXPECT_LT(distance((*rider)->position() - (*mount)->position(), seat), 0.05f) << "who stands on a thing goes along";
    game.moveTo(from);
    game.lift();
    game.wait(0.5f);
    if (!design.level().hasGravity) return;
    game.drag(*mount, from + Vec2{0, 2});
    game.wait(0.2f);
    game.press(*mount);  // as it falls
    game.moveTo(pointer().position() + Vec2{0, 0.5f});
    game.wait(0.5f);
    EXPECT_LT(distance((*rider)->position() - (*mount)->position(), seat), 0.05f) << "and stays on it";
    game.lift();
    game.wait(0.6f);
}

TEST(SceneDesign, PlaysToItsReward) {
    Play game("SceneDesign");
    auto& design = *game.first<SceneManagerSceneDesign>();
    for (int round = 1, last = design.totalNumberPlay; round <= last; round++) {
        game.wait(2.5f);
        if (round == 1) {
            auto thing = game.first<ThingInBar>();
            Vec2 home = thing->position();
            auto place = placeOf(design, thing->id);
            EXPECT_FALSE(place->object().isShown());
            game.press(thing);
            EXPECT_TRUE(place->object().isShown()) << "its shadow shows while it is held";
            game.moveTo(place->position().x < 0 ? Vec2{5.5f, 3} : Vec2{-3, 4});
            game.lift();
            EXPECT_FALSE(place->object().isShown());
            game.wait(0.6f);
            EXPECT_NEAR(distance(thing->position(), home), 0, 1e-3);
        }
        while (auto thing = game.first<ThingInBar>()) {
            auto place = placeOf(design, thing->id);
            constexpr Vec2 whereItLikes[] = {{-4.8f, 0.9f}, {0.3f, -2}, {2.7f, -1.9f}};
            auto goal = place->goesAnywhere ? whereItLikes[thing->id - 5] : place->position();
            float floor = place->position().y;
            game.drag(thing, goal + place->box().middle());
            EXPECT_TRUE(place->isPlaced) << place->name();
            game.wait(0.2f);
            if (design.level().hasGravity && place->id == 5) {
                game.wait(0.5f);
                EXPECT_NEAR(place->position().y, floor, 0.1f) << place->name() << " falls out of the air";
            }
        }
        EXPECT_EQ(design.level().count, 8);
        game.waitFor([&] { return design.level().nextButton->isActive() && design.level().nextButton->get<Collider>()->isOn(); });
        game.tap(placeOf(design, 0));
        auto carried = placeOf(design, 5), neighbour = placeOf(design, 4);
        game.drag(carried, neighbour->position() + Vec2{0, 1.5f});
        EXPECT_LT(distance(carried->position(), neighbour->position()), 2.5f) << "the child changes its picture as it likes";
        game.waitFor([&] { return design.level().get<Animator>()->hasEnded(); }, 5);
        auto first = placeOf(design, 0);  // the wonder has moved it
        game.press(first);
        Vec2 grip = first->position() - pointer().position();
        game.moveTo(pointer().position() + Vec2{-1, 0.5f});
        EXPECT_LT(distance(first->position() - pointer().position(), grip), 0.01f) << first->name() << " follows the finger";
        game.lift();
        rideAbout(game, design);
        if (design.level().hasGravity) {
            auto all = design.levelObject->allBelow<PlaceInPicture>();
            auto lowest = *std::ranges::min_element(all, {}, [](auto& one) { return one->position().y; });
            float floor = lowest->position().y;
            game.drag(lowest, Vec2{-4.5f, 3.5f});
            EXPECT_GT(lowest->position().y, floor + 2);
            game.waitFor([&] { return std::abs(lowest->position().y - floor) < 0.1f; }, 2);
        }
        game.tap(design.level().nextButton);
    }
    game.press(placeOf(design, 0));
    game.moveTo(pointer().position() + Vec2{0, 1});  // the picture is taken away with it in the hand
    game.waitFor([&] { return game.all<HungPicture>().size() == 3; });
    game.lift();
    game.wait(1);
    for (auto& picture : game.all<HungPicture>()) {
        EXPECT_TRUE(picture->painting->picture);
        game.tap(picture);
        game.wait(0.9f);
    }
    game.waitFor("MiniGame");
}

TEST(SceneDesign, AnImpatientChildTakesNothingFromTheBarOnItsWay) {
    Play game("SceneDesign");
    auto& design = *game.first<SceneManagerSceneDesign>();
    game.wait(0.9f);
    auto thing = game.first<ThingInBar>();
    game.drag(thing->position(), placeOf(design, thing->id)->position());
    EXPECT_TRUE(thing);
    EXPECT_EQ(design.level().count, 0);
}

TEST(SceneDesign, AnyChildCanPlayIt) { childPlays("SceneDesign", 600); }

}  // namespace scene_design
