#include <gtest/gtest.h>

#include <array>

#include "colouring_studio/drawing_scene/draw_manager.h"
#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/game_scene_manager.h"
#include "colouring_studio/host/ui_manager.h"
#include "colouring_studio/main_menu/main_menu.h"
#include "colouring_studio/studio_feeding/studio_feeding.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/test_device.h"

namespace colouring_studio {

namespace {

/// A child without a plan, who visits the studio on two days.
class Visitor {
public:
    explicit Visitor(const TestDevice& device) : game("ColouringStudio", [&] { device.open(); }) {}

    void waitFor(const std::string& scene) {
        game.waitFor(
            [&] { return GameSceneManager::instance && activeScene() == scene && !GameSceneManager::instance->isChanging(); });
        game.wait(0.7f);
    }
    void find(const std::string& name) {
        waitFor("MainMenu");
        while (!findObject(name)) {
            game.tap(findObject("NextPage"));
            game.wait(2);
        }
        for (int pushes = 0; pushes < 3 && !mainCamera()->view().holds(findObject(name)->position()); pushes++) {
            game.drag(Vec2{2, 1}, Vec2{-3, 1});
            game.wait(1);
        }
        game.tap(findObject(name));
    }
    /// Takes another colour for each part, and goes over all of it.
    void beginPart(const PartSheet& part) {
        constexpr std::array friendly{2, 3, 6, 4, 1, 0};
        constexpr float apart = 0.35f;
        game.tap(DrawManager::instance->box->colourButton.at(friendly[colours++ % friendly.size()]));
        Rect box = part.lines->bounds();
        game.press(box.middle());
        for (float y = box.max.y; y > box.min.y; y -= apart)
            for (float x : {box.min.x, box.max.x}) game.moveTo(Vec2{x, y});
        game.lift();
    }
    /// To and fro wherever the paper is.
    void scribble() {
        Rect part = game.first<DrawableCharacter>()->activePart()->lines->bounds();
        auto anywhere = [&] { return Vec2{randomFloat(part.min.x, part.max.x), randomFloat(part.min.y, part.max.y)}; };
        game.press(anywhere());
        for (int i = 0; i < 6; i++) game.moveTo(anywhere());
        game.lift();
    }
    void colour() {
        constexpr float cameraMove = CloseUpCamera::moveSeconds + 0.1f;
        waitFor("DrawingScene");
        game.wait(cameraMove);
        auto character = game.first<DrawableCharacter>();
        double began = gameSeconds();
        Ref<PartSheet> begun;
        while (character && character->activePart()) {
            auto part = character->activePart();
            ASSERT_LT(gameSeconds() - began, 120) << "nobody can finish the " << part->part->name;
            std::exchange(begun, part) == part ? scribble() : beginPart(*part);
            if (part->isColouringComplete) game.wait(DrawableCharacter::finishedPause + cameraMove);
        }
    }
    enum Patience { none, some, enough };
    /// Colours something that comes by in the game, goes back right after that, or after a first line.
    void colourInBetween(Patience patience) {
        std::string scene = activeScene();
        Ref<QuickDrawItem> item;
        game.waitFor([&] {
            for (auto& one : game.all<QuickDrawItem>())
                if (std::abs(one->position().x) < 4 && one->drawIcon->isShown()) item = one;
            return bool(item);
        });
        game.tap(UIManager::instance->backButton);  // but stays
        game.tap(item);
        waitFor("DrawingScene");
        if (patience == enough) {
            colour();
        } else {
            auto part = game.first<DrawableCharacter>()->activePart();
            Vec2 middle = part->lines->bounds().middle();
            game.drag(middle, middle + Vec2{0.2f, 0});
            while (patience == some && !part->isColouringComplete) scribble();
            game.tap(UIManager::instance->backButton);
            EXPECT_FALSE(GameSceneManager::instance->isChanging()) << "one tap in the drawing does not leave it";
            game.tap(UIManager::instance->backButton);
        }
        waitFor(scene);
        EXPECT_FALSE(isOpen("DrawingScene"));
        EXPECT_EQ(item->characterToDraw()->isColoured(), patience != none);
        EXPECT_EQ(item->drawIcon->isShown(), patience == none);
    }
    void win() {
        auto panel = UIManager::instance->winPopup;
        double began = gameSeconds();
        while (!panel->isShown()) {
            ASSERT_LT(gameSeconds() - began, 120) << activeScene() << " does not end";
            Ref<CarriedFood> food;
            for (auto& one : game.all<CarriedFood>())
                if (std::abs(one->position().x) < 4) food = one;
            if (food && food->get<Collider>()->isOn()) {
                game.drag(food, AnimalFeedingGame::instance->playerCharacter->position() + Vec2{0, 2});
                game.wait(1.5f);
            } else {
                game.press(mainCamera()->position() + Vec2{0, 2.9f});
                game.wait(1.5f);
                game.lift();
            }
        }
        game.wait(1);
        game.tap(findObject("ExitButton"));
    }

    Play game;

private:
    size_t colours = 0;
};

}  // namespace

TEST(StudioVisit, PlaysFromWhitePaperToFiveTrophies) {
    const auto friends = {"Frog", "Pineapple", "Boom", "Octopus", "Van"};
    TestDevice device;
    {
        Visitor child(device);
        for (auto name : friends) {
            child.find(name);
            child.colour();
            auto awake = child.game.first<DrawableCharacter>();
            child.game.waitFor([&] { return awake->tapHand->isShown(); }, 10);
            child.game.tap(awake);
            EXPECT_FALSE(awake->tapHand->isShown()) << name << " does not answer";
            for (int taps = 0; taps < 2; taps++) child.game.tap(UIManager::instance->backButton);
        }
        child.waitFor("MainMenu");
        device.close();
    }
    Visitor child(device);
    for (std::string name : friends) {
        child.find(name);
        ASSERT_TRUE(StudioMenu::instance->question->isShown()) << name << " has lost its colours";
        child.game.wait(0.5f);
        child.game.tap(findObject("GameButton"));
        child.game.waitFor([] { return activeScene() != "MainMenu"; });
        child.waitFor(activeScene());
        EXPECT_EQ(ChosenCharacter::value->characterName(), name);
        if (name == "Octopus")
            for (auto patience : {Visitor::none, Visitor::some, Visitor::enough}) child.colourInBetween(patience);
        child.win();
    }
    child.waitFor("MainMenu");
}

}  // namespace colouring_studio
