#include "colouring_studio/drawing_scene/draw_manager.h"

#include <gtest/gtest.h>

#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/game_scene_manager.h"
#include "colouring_studio/host/ui_manager.h"
#include "core/game_frame/obedient_play.h"
#include "core/pictures/gallery.h"
#include "core/pictures/save_panel.h"
#include "engine/play.h"
#include "engine/test_device.h"
#include "engine/window.h"

namespace colouring_studio {

namespace {

constexpr float cameraMove = CloseUpCamera::moveSeconds + 0.2f;

void waitForDrawing(Play& game) {
    game.waitFor([] {
        return GameSceneManager::instance && activeScene() == "DrawingScene" && !GameSceneManager::instance->isChanging();
    });
}

/// Somebody else than the first figure.
Ref<DrawableCharacter> colour(Play& game, std::string_view name) {
    waitForDrawing(game);
    StudioEvents::onGameModeChangeRequested(GameMode::menu);
    game.waitFor([] { return activeScene() == "MainMenu" && !GameSceneManager::instance->isChanging(); });
    ChosenCharacter::value = StudioCharacter::named(name);
    StudioEvents::onGameModeChangeRequested(GameMode::draw);
    waitForDrawing(game);
    return game.first<DrawableCharacter>();
}

}  // namespace

TEST(DrawingScene, AFingerDoesNotGoOnPaintingOnTheNextPart) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto character = game.first<DrawableCharacter>();
    auto head = character->activePart();
    game.press(head);
    game.moveTo(head->lines->bounds().min);
    EXPECT_TRUE(head->paper->hasPainted);
    character->nextPart();  // another finger has tapped the button
    game.wait(cameraMove);
    auto body = character->activePart();
    game.moveTo(body);
    EXPECT_FALSE(body->paper->hasPainted);
    game.lift();
    game.drag(body, body->lines->bounds().min);
    EXPECT_TRUE(body->paper->hasPainted);
}

TEST(DrawingScene, AFoldedPhoneShowsAllOfAWidePart) {
    Play game("DrawingScene", [] { setScreenWidth(2400); });
    auto character = colour(game, "Octopus");
    while (character->activePart()->part->name != "arms+legs") character->nextPart();
    game.wait(cameraMove);
    setScreenWidth(1440);
    game.wait(cameraMove);
    for (Vec2 corner : character->missing()) EXPECT_TRUE(mainCamera()->view().holds(corner)) << corner.x << " " << corner.y;
}

TEST(DrawingScene, AStrokePaintsThatBeginsOnThePartOrBringsItsBrush) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto character = game.first<DrawableCharacter>();
    auto head = character->activePart();
    Rect box = head->lines->bounds();
    size_t missing = character->missing().size();
    game.tap(character->missing().at(0));
    game.press(head);  // and keeps still
    game.lift();
    game.drag(box.min - Vec2{0.1f, 0.1f}, box.middle());  // from a corner, where there is no paper
    EXPECT_FALSE(head->paper->hasPainted);
    EXPECT_EQ(character->missing().size(), missing);
    game.drag(box.middle(), box.min);
    EXPECT_TRUE(head->paper->hasPainted);

    head->paper->hasPainted = false;
    game.drag(*std::ranges::min_element(head->outlines.at(0), {}, &Vec2::y) - Vec2{0, 0.03f}, box.middle());
    EXPECT_TRUE(head->paper->hasPainted) << "small fingers miss by a little";

    head->paper->hasPainted = false;
    game.press(findObject("PencilBrushBtn"));
    game.moveTo(box.middle());
    game.lift();
    EXPECT_TRUE(head->paper->hasPainted);
    EXPECT_EQ(DrawManager::instance->brush, BrushType::pencil);
}

TEST(DrawingScene, WhoLeavesRightAfterTheLastStrokeHasColouredItAllTheSame) {
    for (bool isEndedByDevice : {false, true}) {
        Play game("DrawingScene");
        waitForDrawing(game);
        game.wait(cameraMove);
        auto character = game.first<DrawableCharacter>();
        while (character->current + 1 < int(ChosenCharacter::value->parts.size())) character->nextPart();
        game.wait(cameraMove);
        ObedientChild child(game, "DrawingScene");
        for (int i = 0; i < 300 && !character->activePart()->isColouringComplete; i++) {
            child.follow();
            game.wait(0.1f);
        }
        ASSERT_TRUE(character->activePart()->isColouringComplete);
        TestDevice device;
        if (!isEndedByDevice) {
            for (int taps = 0; taps < 2; taps++) game.tap(UIManager::instance->backButton);
            game.waitFor([&] { return !character; });
        }
        device.close();
        auto head = ChosenCharacter::value->key(ChosenCharacter::value->parts[0]);
        EXPECT_TRUE(device.files.contains("data/TextureData/" + head)) << isEndedByDevice;
    }
}

TEST(DrawingScene, AFinishedFigureWakesOnceItsPhotographIsPutAway) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto character = game.first<DrawableCharacter>();
    game.tap(findObject("CameraBtn"));
    while (!character->isDone()) character->nextPart();
    bool isAwake = false;
    character->onDrawingCompleted.listen(character.get(), [&] { isAwake = true; });
    game.wait(5);
    EXPECT_FALSE(isAwake) << "a small thing would go back into its game, and take the question with it";
    game.tap(findObject("Keep"));
    game.waitFor([&] { return isAwake; }, 2);
}

TEST(DrawingScene, AllOfAFinishedCarAnswers) {
    Play game("DrawingScene");
    auto character = colour(game, "Van");
    while (!character->isDone()) character->nextPart();
    game.wait(4);
    Rect car = character->wholeFigure();
    for (float side : {car.min.x + 0.2f, car.max.x - 0.2f}) {
        game.tap(Vec2{side, car.middle().y});
        EXPECT_TRUE(findAll<CharacterModel>().front()->body()->get<Animator>()->state() == "dance");
        game.wait(4);
    }
}

TEST(DrawingScene, WhoWasTappedWhileItWokeUpAnswersTheNextTap) {
    Play game("DrawingScene");
    waitForDrawing(game);
    auto character = game.first<DrawableCharacter>();
    while (!character->isDone()) character->nextPart();
    game.wait(0.5f);
    game.tap(mainCamera()->view().middle());
    game.wait(1.5f);
    game.tap(character);
    EXPECT_EQ(game.first<CharacterModel>()->state, "dance");
}

TEST(DrawingScene, ASecondTapOnTheWayToTheBoardDoesNotLeadToTheGame) {
    Play game("DrawingScene");
    waitForDrawing(game);
    auto character = game.first<DrawableCharacter>();
    while (!character->isDone()) character->nextPart();
    game.waitFor([] { return bool(findObject("EnableGroupButton")); }, 10);
    game.wait(0.5f);
    auto& camera = *mainCamera();
    Rect button = findObject("EnableGroupButton")->get<Collider>()->bounds();
    Vec2 nearTheTray = camera.toScreen(mix(button.middle(), {button.min.x, button.max.y}, 0.65f));
    for (int taps = 0; taps < 2; taps++) {
        game.tap(camera.toWorld(nearTheTray));
        game.wait(0.6f);
    }
    EXPECT_FALSE(GameSceneManager::instance->isChanging());
    game.waitFor([] { return findFirst<DoodleBoard>() != nullptr; }, 2);
}

TEST(DrawingScene, WhoFollowsTheHandColoursAPart) {
    Play game("DrawingScene");
    waitForDrawing(game);
    auto head = game.first<DrawableCharacter>()->activePart();
    ObedientChild child(game, "DrawingScene");
    for (int strokes = 0; strokes < 3 && !head->isColouringComplete;) {
        strokes += child.follow();
        game.wait(0.1f);
    }
    EXPECT_TRUE(head->isColouringComplete);
}

TEST(DrawingScene, TheHandLiftsBetweenTwoArms) {
    Play game("DrawingScene");
    auto character = colour(game, "Bear");
    while (character->activePart()->part->name != "arms") character->nextPart();
    game.waitFor([&] { return character->hand->object().isShown(); }, 10);
    float leftmost = 0, rightmost = 0;
    for (int frames = 0; frames < 300; frames++) {
        game.wait(1 / 60.f);
        Vec2 place = character->hand->handObject->position();
        EXPECT_TRUE(character->activePart()->paper->isOnPaper(place)) << place.x << " " << place.y;
        leftmost = std::min(leftmost, place.x);
        rightmost = std::max(rightmost, place.x);
    }
    EXPECT_LT(leftmost, -0.5f);
    EXPECT_GT(rightmost, 0.5f);
}

TEST(DrawingScene, OneHandAtATimePointsBesideWhoIsAwake) {
    Play game("DrawingScene");
    waitForDrawing(game);
    auto character = game.first<DrawableCharacter>();
    while (!character->isDone()) character->nextPart();
    game.waitFor([&] { return character->tapHand->isShown(); }, 10);
    game.wait(8);
    EXPECT_FALSE(findObject("PlayHand"));
    game.tap(character);
    game.waitFor([&] { return bool(findObject("PlayHand")); }, 6);
    EXPECT_FALSE(character->tapHand->isShown());
}

TEST(DrawingScene, WaterColourGrowsDeeperWithEveryStrokeHoweverSlow) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto head = game.first<DrawableCharacter>()->activePart();
    game.tap(findObject("WaterColorBrushBtn"));
    game.tap(DrawManager::instance->box->colourButton.at(4));
    int deepest = 255;
    for (int strokes = 0; strokes < 3; strokes++) {
        Vec2 place = head->lines->bounds().middle();
        game.press(place);
        for (int i = 1; i <= 5; i++) game.moveTo(place + Vec2{0.1f, 0} * float(i));
        game.lift();
        int before = deepest;
        for (auto& pixel : head->paper->seenTexture.pixels())
            if (pixel.a == 255) deepest = std::min(deepest, int(pixel.r));
        EXPECT_LT(deepest, before - 15) << strokes;
    }
}

TEST(DrawingScene, TheRainbowBeginsWithTheColourThatWasTakenLast) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto head = game.first<DrawableCharacter>()->activePart();
    auto& drawing = *DrawManager::instance;
    Vec2 place = head->lines->bounds().middle();
    for (int id : {3, 0}) {
        game.tap(drawing.box->colourButton.at(id));
        game.tap(drawing.rainbow);
        Texture before = head->paper->seenTexture.copy();
        game.press(place);
        game.moveTo(place + Vec2{0.12f, 0});
        game.lift();
        Colour taken = drawing.box->colours[id], painted;
        for (size_t i = 0; i < before.pixels().size(); i++)
            if (auto now = head->paper->seenTexture.pixels()[i]; now != before.pixels()[i])
                painted = Colour::bytes(now.r, now.g, now.b);
        EXPECT_EQ(painted.g > painted.r, taken.g > taken.r) << id;
    }
}

TEST(DrawingScene, WhoBeginsAtTheDriverPaintsTheCarAroundHim) {
    Play game("DrawingScene");
    auto body = colour(game, "Van")->activePart();
    game.wait(cameraMove);
    Rect box = body->lines->bounds();
    ASSERT_FALSE(body->paper->isOnPaper(box.middle())) << "there is the window";
    game.drag(box.middle(), box.min);
    EXPECT_TRUE(body->paper->hasPainted);
}

TEST(DrawingScene, TheEraserStaysInTheHandUntilAColourIsTaken) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto character = game.first<DrawableCharacter>();
    auto& drawing = *DrawManager::instance;
    game.tap(findObject("EraserBrushBtn"));
    character->nextPart();
    game.wait(7);
    EXPECT_EQ(drawing.brush, BrushType::eraser);
    ASSERT_TRUE(character->hand->object().isShown());
    EXPECT_LT(distance(character->hand->handObject->position(), findObject("CrayonBrushBtn")->position()), 0.5f)
        << "the hand shows what paints";
    game.tap(findObject("CrayonBrushBtn"));
    EXPECT_EQ(drawing.brush, BrushType::crayon);
}

TEST(DrawingScene, AWidePartLiesBetweenTheTrays) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    constexpr Rect van{{-3.5f, 0}, {3.5f, 3.4f}};
    game.first<CloseUpCamera>()->closeUp(van, false);
    game.wait(cameraMove);
    EXPECT_GT(van.min.x, boundsOf(*findObject("Left")->child(0)).max.x);
    EXPECT_LT(van.max.x, boundsOf(*findObject("Brushes")->child(0)).min.x);
}

TEST(DrawingScene, APhotographShowsTheHeadWhileTheBodyIsColoured) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(cameraMove);
    auto character = game.first<DrawableCharacter>();
    Rect head = character->activePart()->lines->bounds();
    character->nextPart();
    game.wait(cameraMove);
    game.tap(findObject("CameraBtn"));
    game.wait(0.3f);
    auto& panel = *game.first<SavePanel>();
    Rect seen = Rect::around(panel.screenshotCamera->position(), panel.seen);
    EXPECT_TRUE(seen.holds(head.min) && seen.holds(head.max));
}

TEST(DrawingScene, TheGalleryLeadsBackToTheDrawing) {
    Play game("DrawingScene");
    waitForDrawing(game);
    game.wait(1);
    auto back = UIManager::instance->backButton;
    game.tap(findObject("GalleryBtn"));
    game.wait(0.5f);
    EXPECT_FALSE(back->isShown()) << "it would lie above the gallery's own, and lead to the menu";
    game.tap(PictureGallery::instance->wall->child("Back"));
    game.wait(0.5f);
    EXPECT_TRUE(back->isShown());
    EXPECT_EQ(activeScene(), "DrawingScene");
}

TEST(DrawingScene, EachBrushKeepsItsPaintAndWhoTakesAnyLaysTheEraserDown) {
    Play game("DrawingScene");
    waitForDrawing(game);
    auto& drawing = *DrawManager::instance;
    auto& box = *drawing.box;
    game.tap(findObject("PatternBrushBtn"));
    game.tap(box.patternButton.at(3));
    game.tap(findObject("EraserBrushBtn"));
    EXPECT_TRUE(box.colourSections.at(PaintBox::colour)->isShown());
    EXPECT_FALSE(box.colourSections.at(PaintBox::pattern)->isShown()) << "what is painted with it would count as rubbed away";
    game.tap(box.colourButton.at(2));
    EXPECT_EQ(drawing.brush, BrushType::crayon);
    game.tap(findObject("PatternBrushBtn"));
    EXPECT_EQ(box.paintId, 3);
    game.tap(findObject("PencilBrushBtn"));
    EXPECT_EQ(box.paintId, 2);
}

}  // namespace colouring_studio
