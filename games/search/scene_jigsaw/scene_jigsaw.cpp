#include "games/search/scene_jigsaw/scene_jigsaw.h"

#include "core/drag/drag.h"
#include "core/effects/confetti.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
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
        copyAt(objectTemplate("core/effects/right_move"), position());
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
    while (isHeld()) co_await nextFrame();
}

// ---- The photograph

Routine SceneCutter::createPuzzle() {
    InputLock::Hold untilScattered(game().piecesLock);
    co_await cutPhotograph();
    game().frame->show();
    float turn = resultSprite->object().localTurn();
    resultSprite->object().setLocalTurn(turn - 15);
    turnTo(resultSprite, turn, 0.4f);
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
    roll(train, step, ride, Ease::sineInOut);
    run(takePicture());
    run(createPuzzle());
}

void SceneJigsawGame::roll(Ref<Object> wagons, float way, float seconds, Ease ease) {
    constexpr float degreesEachUnit = 80;
    moveBy(wagons, {-way, 0}, seconds).ease(ease);
    for (auto& sprite : wagons->allBelow<Sprite>())
        if (sprite->name() == "Wheel") turnBy(sprite, way * degreesEachUnit, seconds).ease(ease);
}

/// The photographer comes running, stands still behind her camera, and is off again.
Routine SceneJigsawGame::takePicture() {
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

Routine SceneJigsawGame::createPuzzle() {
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
        gameOver(run(showAll()));
        co_return;
    }
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    co_await seconds(1.5f);
    endConfetti();
    rideOn();
}

/// All pictures of the day hang there and live, and everybody comes by to see them.
Routine SceneJigsawGame::showAll() {
    co_await seconds(1.5f);
    if (sceneSound) audioSource->stop();
    constexpr float longPhone = 11;  // has room for large ones beside the way back, others below it
    float half = mainCamera()->view().size().x / 2;
    float growth = half > longPhone ? 1.42f : std::min(half / 6.6f, 1.1f), apart = 4.25f * growth;
    float height = half > longPhone ? 2.3f : 1.45f;
    constexpr float outOfView = 30;
    roll(train, outOfView, 1.6f, Ease::quadIn);
    lastTrain->show();
    float middle = lastTrain->position().x;  // the edge of a screen cuts nobody in half
    for (auto& guest : lastTrain->allBelow<Figure>())
        guest->object().setShown(stepToBeWhole(boundsOf(guest->object()), middle) == 0);
    roll(lastTrain, middle, 2.4f, Ease::quadOut);
    co_await seconds(0.8f);
    for (size_t i = 0; i < places.size(); i++) {
        auto picture = copyAt(print, {(static_cast<float>(i) - 1) * apart, height});
        auto scene = copy(scenes.at(i), picture);
        scene->setLocalPosition({0, 0});
        shiftOrder(scene, 101);
        for (auto& animator : scene->allBelow<Animator>())
            if (animator->get<Figure>()) animator->play("happy");
        Vec2 size = picture->localScale() * growth;
        picture->setLocalScale(0);
        scaleTo(picture, size, 0.4f).ease(Ease::backOut);
        play(placedSound, {.overlaps = true});
        co_await seconds(0.4f);
    }
    co_await seconds(2);
}

}  // namespace scene_jigsaw
