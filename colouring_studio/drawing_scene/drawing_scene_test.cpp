#include <gtest/gtest.h>

#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/game_initializer.h"
#include "colouring_studio/host/sprite_database.h"
#include "colouring_studio/main_menu/main_menu.h"
#include "engine/play.h"

namespace colouring_studio {

namespace {

/// Scribbles to and fro wherever the paper is, as a child does that has no plan.
void scribble(Play& game, Ref<DrawableCharacter> character) {
    Rect part = character->activePart()->lines->bounds();
    auto anywhere = [&] { return Vec2{randomFloat(part.min.x, part.max.x), randomFloat(part.min.y, part.max.y)}; };
    game.press(anywhere());
    for (int i = 0; i < 6; i++) game.moveTo(anywhere());
    game.lift();
}

void colour(Play& game) {
    auto character = game.first<DrawableCharacter>();
    game.wait(1.2f);
    for (int strokes = 0; character && character->activePart(); strokes++) {
        ASSERT_LT(strokes, 400) << "nobody can finish the " << character->activePart()->part->name;
        scribble(game, character);
        if (character->canGoNext) game.wait(DrawableCharacter::WAIT_TIME + 0.1f);
    }
    game.waitFor([&] { return !character || DrawViewUIController::instance->gameButton->isShown(); }, 10);
}

}  // namespace

TEST(DrawingScene, PlaysUntilSomebodyWakesUpInItsColours) {
    Play game("MainMenu");
    game.waitFor(
        [] { return GameSceneManager::instance && activeScene() == "MainMenu" && !GameSceneManager::instance->isChanging(); });
    game.wait(0.5f);
    game.tap(findObject("Cat"));
    game.waitFor("DrawingScene");
    double began = gameSeconds();
    colour(game);
    EXPECT_LT(gameSeconds() - began, 120) << "a child without a plan";
    EXPECT_TRUE(CharacterSO::named("Cat")->isColored());
    game.wait(3);
}

}  // namespace colouring_studio
