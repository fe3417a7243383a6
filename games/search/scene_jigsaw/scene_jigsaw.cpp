#include "games/search/scene_jigsaw/scene_jigsaw.h"

#include "core/drag/drag.h"
#include "core/effects/confetti.h"
#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace scene_jigsaw {

namespace {

SceneJigsawGame& game() { return *SceneJigsawGame::instance; }

constexpr int heldInFront = 200;
constexpr float ride = 2.2f;  // seconds from one scene to the next

bool isLocked() { return game().piecesLock || isPointerOverInterface(); }

}  // namespace

// ---- Pieces

void ScenePiece::pressed() {
    if (isLocked()) return stir();
    game().hideHint();
    takeUp(heldInFront);
    Drag::onHeld(this);
}

void ScenePiece::dragged() {
    if (isHeld() && !isLocked()) followFinger();
}

void ScenePiece::released() {
    if (!isHeld()) return;
    if (isTouchLost() || isLocked()) return glideBack(0.45f);
    if (isOnlyTapped()) return hopBack();
    if (findPlace()) {
        copyAt(objectTemplate("core/effects/success"), position());
        Drag::onAccepted(this);
        game().placePiece();
    } else
        run(wiggleHome());
}

Routine ScenePiece::wiggleHome() {
    InputLock::Hold othersWait(game().piecesLock);
    get<Box>()->setOn(false);
    play(game().refusedSound, {.overlaps = true});
    Drag::onRefused(this);
    co_await punch(this, {0.5f, 0}, 0.5f);
    glideBack(0.45f);
    while (!get<Box>()->isOn()) co_await nextFrame();
}

// ---- The photograph

Routine SceneCutter::createPuzzle() {
    InputLock::Hold untilScattered(game().piecesLock);
    co_await cutPhotograph();
    game().frame->show();
    float turn = resultSprite->object().localTurn();
    resultSprite->object().setLocalTurn(turn - 15);
    co_await seconds(0.5f);
    co_await turnTo(resultSprite, turn, 0.4f);
    game().frame->child(0)->show();
    for (auto* list : {&cells, &pieces})
        for (auto& piece : *list) piece->object().child(0)->show();
    co_await seconds(0.6f);
    play(game().scatterSound);
    scatter();
    greyPhotograph();
    co_await seconds(0.5f);
    game().showHint();
}

void SceneCutter::clear() {
    game().frame->hide();
    game().frame->child(0)->hide();
    resultSprite->hide();
    resultSprite->colour = {};
    removePieces();
}

// ---- The train

void SceneJigsawGame::started() {
    beginGame();
    makeScenes();
    walkBy();
    after(0.3f, &SceneJigsawGame::rideOn);
}

void SceneJigsawGame::makeScenes() {
    shuffle(scenes);
    for (size_t i = 0; i < places.size(); i++) carried.push_back(copyAt(scenes.at(i), places[i]->position(), train));
}

/// She passes the train on her way to where she will stand.
void SceneJigsawGame::walkBy() {
    play(walkSound, {.loops = true});
    photographerAnimator()->play("walk");
    moveBy(photographer, {20, 0}, 1.8f).ease(Ease::linear).then([this] { hush(walkSound); });
}

void SceneJigsawGame::rideOn() {
    float step = std::abs(train->child(0)->localPosition().x - train->child(1)->localPosition().x);
    constexpr float degreesEachUnit = 80;
    moveBy(train, {-step, 0}, ride).ease(Ease::sineInOut);
    for (auto& sprite : train->allBelow<Sprite>())
        if (sprite->name() == "Wheel") turnBy(sprite, step * degreesEachUnit, ride).ease(Ease::sineInOut);
    run(showPhotographer());
    run(takePicture());
}

/// The photographer comes running, stands still behind her camera, and is off again.
Routine SceneJigsawGame::showPhotographer() {
    constexpr float away = -25, there = -5, ground = -2.5f;
    co_await seconds(ride - 0.5f);
    photographer->setPosition({away, ground});
    photographerAnimator()->play("walk");
    co_await move(photographer, {there, ground}, 0.8f).ease(Ease::linear);
    photographerAnimator()->reset();
    photographerAnimator()->play("take_photo");
    co_await seconds(1.4f);
    photographerAnimator()->play("walk");
    co_await move(photographer, {away, ground}, 1).ease(Ease::linear);
}

Routine SceneJigsawGame::takePicture() {
    co_await seconds(ride / 2);
    if (sceneSound) audioSource->stop();
    auto scene = carried.at(photographed);
    sceneSound = scene->get<LivingScene>()->sound;
    if (sceneSound) SoundManager::instance->playOn(audioSource, sceneSound);
    co_await seconds(ride / 2 + 0.3f);
    if (sceneSound) audioSource->stop();
    play(randomOf(photographerSounds));
    co_await seconds(0.6f);
    flash();
    co_await nextFrame();
    movements = scene->allBelow<Animator>();
    for (auto& animator : movements) animator->setOn(false);
    photographed++;
    SceneCutter::instance->start();
}

void SceneJigsawGame::flash() {
    Vec2 size = flashLight->localScale();
    flashLight->show();
    scaleTo(flashLight, size * 20, 0.15f).ease(Ease::linear).then([this, size] {
        flashLight->hide();
        flashLight->setLocalScale(size);
    });
    play(cameraSound);
}

void SceneJigsawGame::showHint() {
    auto& cutter = *SceneCutter::instance;
    MiniGameManager::showHint(cutter.pieces.front(), cutter.cells.front());
}

HelpingHand::Move SceneJigsawGame::nextMove() { return piecesLock ? HelpingHand::Move{} : SceneCutter::instance->nextPiece(); }

void SceneJigsawGame::placePiece() {
    play(placedSound, {.overlaps = true});
    if (++placedCount < static_cast<int>(SceneCutter::instance->pieces.size())) return;
    placedCount = 0;
    run(comeAlive());
}

Routine SceneJigsawGame::comeAlive() {
    play(completeSound);
    for (auto& animator : movements) {
        animator->setOn(true);
        if (animator->get<Figure>()) animator->play("happy");
    }
    SceneCutter::instance->clear();
    if (sceneSound) SoundManager::instance->playOn(audioSource);
    if (photographed == static_cast<int>(places.size())) {
        endCircle->get<ClosingCircle>()->closeOn(carried.back());
        gameOver();
        co_await seconds(2);
        audioSource->stop();
        co_return;
    }
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    co_await seconds(2);
    endConfetti();
    rideOn();
}

}  // namespace scene_jigsaw
