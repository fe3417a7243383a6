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

bool isLocked() { return GameManager::instance->worldLock || game().worldLock || isPointerOverInterface(); }

}  // namespace

// ---- Pieces

void ScenePiece::pressed() {
    if (isLocked()) return;
    isMouseDown = true;
    takeUp(heldInFront);
    Drag::onHeld(this);
}

void ScenePiece::dragged() {
    if (isMouseDown && !isLocked()) followFinger();
}

void ScenePiece::released() {
    if (!std::exchange(isMouseDown, false)) return;
    if (isTouchLost() || isLocked()) return glideBack(0.45f);
    if (isOnlyTapped()) return hopBack();
    if (findPlace()) {
        copyAt(objectTemplate("core/effects/right_move"), position());
        Drag::onAccepted(this);
        game().placePiece();
    } else
        wiggleHome();
}

void ScenePiece::wiggleHome() {
    game().worldLock = true;
    get<Box>()->setOn(false);
    game().play(SceneJigsawGame::refused, {.overlaps = true});
    Drag::onRefused(this);
    punch(this, {0.5f, 0}, 0.5f).then([this] { glideBack(0.45f, [] { game().worldLock = false; }); });
}

// ---- The photograph

Routine JigsawPuzzleCreator::createPuzzle() {
    game().worldLock = true;
    co_await cutPhotograph();
    co_await setPosOfDragObjects();
}

Routine JigsawPuzzleCreator::setPosOfDragObjects() {
    game().frame->show();
    float turn = resultSprite->object().localTurn();
    resultSprite->object().setLocalTurn(turn - 15);
    turnTo(resultSprite, turn, 0.4f);
    game().frame->child(0)->show();
    for (auto* list : {&cells, &pieces})
        for (auto& piece : *list) piece->object().child(0)->show();
    co_await seconds(0.6f);
    game().play(SceneJigsawGame::scatters);
    scatter();
    greyPhotograph();
    co_await seconds(0.5f);
    game().worldLock = false;
    game().showHint();
}

void JigsawPuzzleCreator::resetPuzzle() {
    game().frame->hide();
    game().frame->child(0)->hide();
    resultSprite->hide();
    resultSprite->colour = {};
    removePieces();
}

// ---- The train

void SceneJigsawGame::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

void SceneJigsawGame::started() {
    beginGame();
    makeScenes();
    walkBy();
    after(0.3f, &SceneJigsawGame::moveBgCreatePuzzle);
}

void SceneJigsawGame::makeScenes() {
    shuffle(scenes);
    for (size_t i = 0; i < sceneInstantiatePlaces.size(); i++)
        instantiatedScenes.push_back(copyAt(scenes.at(i), sceneInstantiatePlaces[i]->position(), mainBg));
}

/// She passes the train on her way to where she will stand.
void SceneJigsawGame::walkBy() {
    play(walks, {.loops = true});
    pigAnimator()->play("pig walk cycle");
    moveBy(pig, {20, 0}, 1.8f).ease(Ease::linear).then([this] { hush(audioClips.at(walks)); });
}

void SceneJigsawGame::moveBgCreatePuzzle() {
    float step = std::abs(mainBg->child(0)->localPosition().x - mainBg->child(1)->localPosition().x);
    moveBy(mainBg, {-step, 0}, ride).ease(Ease::sineInOut);
    for (auto& sprite : mainBg->allBelow<Sprite>())
        if (sprite->name() == "Wheel") turnBy(sprite, step * 80, ride).ease(Ease::sineInOut);
    run(takePicture());
    run(createPuzzle());
}

/// The photographer comes running, stands still behind her camera, and is off again.
Routine SceneJigsawGame::takePicture() {
    constexpr float away = -25, there = -5, ground = -2.5f;
    co_await seconds(ride - 0.5f);
    pig->setPosition({away, ground});
    pigAnimator()->play("pig walk cycle");
    co_await move(pig, {there, ground}, 0.8f).ease(Ease::linear);
    pigAnimator()->reset();
    pigAnimator()->play("pig camra");
    co_await seconds(1.4f);
    pigAnimator()->play("pig walk cycle");
    co_await move(pig, {away, ground}, 1).ease(Ease::linear);
}

Routine SceneJigsawGame::createPuzzle() {
    co_await seconds(ride / 2);
    if (selectedSceneAudio) audioSource->stop();
    auto scene = instantiatedScenes.at(puzzleCreateCount);
    selectedSceneAudio = scene->get<LivingScene>()->audioClip;
    if (selectedSceneAudio) SoundManager::instance->playOn(audioSource, selectedSceneAudio);
    co_await seconds(ride / 2 + 0.3f);
    if (selectedSceneAudio) audioSource->stop();
    ::play(randomOf(vuvExpressionSound));
    co_await seconds(0.6f);
    flash();
    co_await nextFrame();
    selectedSceneAnimator = scene->allBelow<Animator>();
    for (auto& animator : selectedSceneAnimator) animator->setOn(false);
    puzzleCreateCount++;
    JigsawPuzzleCreator::instance->startCreatePuzzle();
}

void SceneJigsawGame::flash() {
    Vec2 size = sparkle->localScale();
    sparkle->show();
    scaleTo(sparkle, size * 20, 0.15f).ease(Ease::linear).then([this, size] {
        sparkle->hide();
        sparkle->setLocalScale(size);
    });
    play(flashes);
}

void SceneJigsawGame::showHint() {
    auto& cutter = *JigsawPuzzleCreator::instance;
    MiniGameManager::showHint(cutter.pieces.front(), cutter.cells.front());
}

HelpingHand::Move SceneJigsawGame::nextMove() {
    return worldLock ? HelpingHand::Move{} : JigsawPuzzleCreator::instance->nextPiece();
}

void SceneJigsawGame::placePiece() {
    hideHint();
    play(placed, {.overlaps = true});
    if (++dropCounter < JigsawPuzzleCreator::instance->cellCount) return;
    dropCounter = 0;
    run(afterMatchComplete());
}

Routine SceneJigsawGame::afterMatchComplete() {
    play(completed);
    for (auto& animator : selectedSceneAnimator) {
        animator->setOn(true);
        if (animator->get<Figure>()) animator->play("happy");
    }
    JigsawPuzzleCreator::instance->resetPuzzle();
    if (selectedSceneAudio) SoundManager::instance->playOn(audioSource);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    co_await seconds(1.5f);
    if (puzzleCreateCount < static_cast<int>(sceneInstantiatePlaces.size())) {
        endConfetti();
        moveBgCreatePuzzle();
        co_return;
    }
    if (selectedSceneAudio) audioSource->stop();
    co_await showAll();
    gameOver();
}

/// The photographer hangs up all pictures of the day, and they live.
Routine SceneJigsawGame::showAll() {
    float growth = isLongScreen() ? 1.42f : 1, apart = 4.25f * growth, height = isLongScreen() ? 2.2f : 1.5f;
    moveBy(mainBg, {-30, 0}, 1.6f).ease(Ease::quadIn);
    pig->setPosition({-14, pig->position().y});
    pigAnimator()->play("pig walk cycle");
    move(pig, {0, pig->position().y}, 1.6f).then([this] { pigAnimator()->play("dance"); });
    co_await seconds(0.8f);
    for (size_t i = 0; i < sceneInstantiatePlaces.size(); i++) {
        auto picture = copyAt(print, {(static_cast<float>(i) - 1) * apart, height});
        auto scene = copy(scenes.at(i), picture);
        scene->setLocalPosition({0, 0});
        shiftOrder(scene, 101);
        for (auto& animator : scene->allBelow<Animator>())
            if (animator->get<Figure>()) animator->play("happy");
        Vec2 size = picture->localScale() * growth;
        picture->setLocalScale(0);
        scaleTo(picture, size, 0.4f).ease(Ease::backOut);
        play(placed, {.overlaps = true});
        co_await seconds(0.4f);
    }
}

}  // namespace scene_jigsaw
