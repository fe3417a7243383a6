#include "games/search/scene_jigsaw/scene_jigsaw.h"

#include <cmath>

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sparing.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace scene_jigsaw {

namespace {

SceneManagerJigsawPuzzle& game() { return *SceneManagerJigsawPuzzle::instance; }

constexpr int heldInFront = 200;

bool isLocked() {
    return GameManager::instance->disableClickOnScreen || game().disableClickOnScreen ||
           IsPointerOverUI::isPointerOverUIElement();
}

}  // namespace

// ---- Pieces

void ScenePiece::pressed() {
    if (isLocked()) return stir();
    isMouseDown = true;
    takeUp(heldInFront);
    Drag::onHeld(this);
}

void ScenePiece::dragged() {
    if (isMouseDown && !isLocked()) followFinger();
}

void ScenePiece::released() {
    playUnlessAnswered("drop");
    if (!std::exchange(isMouseDown, false)) return;
    if (isTouchLost() || isLocked()) return glideBack(0.45f);
    if (isOnlyTapped()) return hopBack();
    if (findPlace()) {
        copyAt(GameManager::instance->particleEffect, position());
        Drag::onAccepted(this);
        JigsawPuzzleCreator::instance->openWindow(*this);
        if (carrier) thankCarrier();
        game().placePiece();
    } else
        wiggleHome();
}

void ScenePiece::frame() {
    constexpr float height = 0.22f, pace = 1.9f;
    if (!carrier) return;
    carrier->setShown(!isHeld());
    if (isHeld() || motion::isAnyRunning(this)) {
        time = 0;
        return;
    }
    time += frameSeconds();
    setPosition(defaultPos->position() + Vec2{0, height * std::sin(pace * time)});
}

void ScenePiece::wiggleHome() {
    game().disableClickOnScreen = true;
    get<Box>()->setOn(false);
    game().play(SceneManagerJigsawPuzzle::refused, {.overlaps = true});
    Drag::onRefused(this);
    punch(this, {0.5f, 0}, 0.5f).then([this] { glideBack(0.45f, [] { game().disableClickOnScreen = false; }); });
}

/// Birds sit down before the picture, balloons are off.
void ScenePiece::thankCarrier() {
    constexpr int inFront = 40;
    constexpr float apart = 1.3f, away = 11;
    constexpr Vec2 firstSeat{-3.25f, -3.95f};
    carrier->setParent(game().mainBg);
    carrier->show();
    shiftOrder(carrier, inFront);
    if (!carrier->get<Figure>()) return void(moveBy(carrier, {0, away}, 2.5f).ease(Ease::quadIn));
    Vec2 seat = firstSeat + Vec2{apart * static_cast<float>(game().dropCounter), 0};
    game().birds.push_back(carrier);
    scaleTo(carrier, 1, 0.6f);
    jump(carrier, seat, 1, 1, 0.6f).then([bird = carrier] { bird->get<Animator>()->play("happy"); });
}

// ---- The photograph

void JigsawPuzzleCreator::startCreatePuzzle(int number) {
    photograph = number;
    auto slots = trays.at(number)->children();
    dragObjectMovePoses.assign(slots.begin(), slots.end());
    numberOfCell = static_cast<int>(slots.size());
    rowCount = rows.at(number);
    colCount = numberOfCell / rowCount;
    run(createPuzzle());
}

Routine JigsawPuzzleCreator::createPuzzle() {
    game().disableClickOnScreen = true;
    co_await cutPhotograph();
    co_await setPosOfDragObjects();
}

Routine JigsawPuzzleCreator::setPosOfDragObjects() {
    game().frame->show();
    float turn = resultSprite->object().localTurn();
    resultSprite->object().setLocalTurn(turn - 15);
    turnTo(resultSprite, turn, 0.4f);
    bool isCarriedOff = photograph > 0;
    game().frame->child(0)->setShown(!isCarriedOff);
    showOutlines();
    co_await seconds(0.6f);
    game().play(SceneManagerJigsawPuzzle::scatters);
    scatter();
    coverCells();
    game().setAlive(true);
    co_await seconds(0.5f);
    if (isCarriedOff) letCarry();
    game().disableClickOnScreen = false;
    game().showHint();
}

/// They are drawn for three columns and two rows.
void JigsawPuzzleCreator::showOutlines() {
    for (auto* list : {&listOfCropImage, &listOfDragImage})
        for (auto& piece : *list) {
            auto outline = piece->object().child(0);
            outline->setLocalScale({3.f / static_cast<float>(colCount), 2.f / static_cast<float>(rowCount)});
            outline->show();
        }
}

void JigsawPuzzleCreator::coverCells() {
    resultSprite->setOn(false);
    for (auto& cell : listOfCropImage) {
        cell->colour.a = sketches.at(photograph);
        cell->setOn(true);
        copy(paper, cell)->setLocalScale(cell->bounds().size());
    }
}

void JigsawPuzzleCreator::letCarry() {
    constexpr size_t each = 3;
    for (size_t i = 0; i < listOfDragImage.size(); i++) {
        auto& kind = carriers.at((static_cast<size_t>(photograph) - 1) * each + i % each);
        listOfDragImage[i]->get<ScenePiece>()->hangOn(copy(kind, listOfDragImage[i]));
    }
}

void JigsawPuzzleCreator::openWindow(const PhotoPiece& piece) {
    for (size_t i = 0; i < listOfDragImage.size(); i++)
        if (&listOfDragImage[i]->object() == &piece.object()) {
            listOfCropImage[i]->setOn(false);
            listOfCropImage[i]->object().child("Paper")->hide();
            game().stirUp(listOfCropImage[i]->get<Collider>()->bounds());
        }
}

void JigsawPuzzleCreator::resetPuzzle() {
    game().frame->hide();
    game().frame->child(0)->hide();
    resultSprite->hide();
    resultSprite->setOn(true);
    removePieces();
}

// ---- The train

void SceneManagerJigsawPuzzle::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

void SceneManagerJigsawPuzzle::started() {
    beginGame();
    instantiateScenes();
    walkBy();
    after(0.3f, &SceneManagerJigsawPuzzle::moveBgCreatePuzzle);
}

void SceneManagerJigsawPuzzle::instantiateScenes() {
    shuffle(allScenes);
    for (size_t i = 0; i < sceneInstantiatePoses.size(); i++)
        instantiatedScenes.push_back(copyAt(allScenes.at(i), sceneInstantiatePoses[i]->position(), mainBg));
}

/// She passes the train on her way to where she will stand.
void SceneManagerJigsawPuzzle::walkBy() {
    play(walks, {.loops = true});
    pigAnimator()->play("pig walk cycle");
    moveBy(pig, {20, 0}, 1.8f).ease(Ease::linear).then([this] { hush(audioClips.at(walks)); });
}

void SceneManagerJigsawPuzzle::moveBgCreatePuzzle() {
    float step = std::abs(mainBg->child(0)->localPosition().x - mainBg->child(1)->localPosition().x);
    day->getOn(static_cast<float>(puzzleCreateCount));
    if (puzzleCreateCount > 0) return void(run(pullOn(-step)));
    constexpr float ride = 2.2f;
    moveBy(mainBg, {-step, 0}, ride).ease(Ease::sineInOut);
    run(takePicture(ride));
    run(createPuzzle(ride));
}

/// The child pulls the train on to the next scene, with all who have stepped out so far.
Routine SceneManagerJigsawPuzzle::pullOn(float way) {
    constexpr float settling = 0.6f, untilAllIsSeen = 0.7f;
    ::play(AudioClip("train"));
    co_await seconds(untilAllIsSeen);
    help->hurry();
    co_await mainBg->get<Pulled>()->go(way);
    run(takePicture(settling));
    run(createPuzzle(settling));
}

/// The photographer comes running, stands still behind her camera, and is off again.
Routine SceneManagerJigsawPuzzle::takePicture(float ride) {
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

Routine SceneManagerJigsawPuzzle::createPuzzle(float ride) {
    co_await seconds(ride / 2);
    if (selectedSceneAudio) audioSource->stop();
    auto scene = instantiatedScenes.at(puzzleCreateCount);
    selectedSceneAudio = scene->get<LivingScene>()->audioClip;
    if (selectedSceneAudio) SoundManager::instance->playSFX(audioSource, selectedSceneAudio);
    co_await seconds(ride / 2 + 0.3f);
    if (selectedSceneAudio) audioSource->stop();
    ::play(randomOf(vuvExpressionSound));
    co_await seconds(0.6f);
    flash();
    co_await nextFrame();
    selectedSceneAnimator = scene->allBelow<Animator>();
    setAlive(false);
    JigsawPuzzleCreator::instance->startCreatePuzzle(puzzleCreateCount++);
}

void SceneManagerJigsawPuzzle::setAlive(bool isAlive) {
    for (auto& animator : selectedSceneAnimator) animator->setOn(isAlive);
}

void SceneManagerJigsawPuzzle::stirUp(Rect part) {
    constexpr float largest = 3.2f, grown = 1.6f, stays = 1.5f;  // what is larger is scenery
    auto scene = instantiatedScenes.at(puzzleCreateCount - 1);
    for (auto& thing : scene->allBelow<Visual>()) {
        if (motion::isAnyRunning(thing)) continue;  // parts overlap, and it is out already
        Rect all = boundsOf(thing->object());
        if (std::max(all.size().x, all.size().y) > largest || !part.holds(all.middle())) continue;
        Vec2 size = thing->object().localScale();
        shiftOrder(thing, heldInFront);  // out of the picture, and back
        scaleTo(thing, size * grown, 0.25f).ease(Ease::backOut);
        scaleTo(thing, size, 0.25f).after(stays).then([thing] { shiftOrder(thing, -heldInFront); });
        if (thing->get<Figure>()) thing->get<Animator>()->play("happy");
    }
    if (selectedSceneAudio) playApart(selectedSceneAudio, 2);
}

void SceneManagerJigsawPuzzle::flash() {
    Vec2 size = sparkle->localScale();
    sparkle->show();
    scaleTo(sparkle, size * 20, 0.15f).ease(Ease::linear).then([this, size] {
        sparkle->hide();
        sparkle->setLocalScale(size);
    });
    play(flashes);
}

void SceneManagerJigsawPuzzle::showHint() {
    auto& cutter = *JigsawPuzzleCreator::instance;
    MiniGameManager::showHint(cutter.listOfDragImage.front(), cutter.listOfCropImage.front());
}

HelpingHand::Move SceneManagerJigsawPuzzle::nextMove() {
    if (waving) return {waving};
    if (auto train = mainBg->get<Pulled>(); train->isGoing()) return train->nextMove(stars.at(puzzleCreateCount - 1));
    for (auto& veil : findAll<Veil>())
        if (!veil->hasFallen) return {veil};
    return disableClickOnScreen ? HelpingHand::Move{} : JigsawPuzzleCreator::instance->nextPiece();
}

void SceneManagerJigsawPuzzle::placePiece() {
    hideHint();
    play(placed, {.overlaps = true});
    if (++dropCounter < JigsawPuzzleCreator::instance->numberOfCell) return;
    dropCounter = 0;
    run(afterMatchComplete());
}

Routine SceneManagerJigsawPuzzle::afterMatchComplete() {
    play(completed);
    for (auto& animator : selectedSceneAnimator)
        if (animator->get<Figure>()) animator->play("happy");
    JigsawPuzzleCreator::instance->resetPuzzle();
    letBirdsGo();
    if (selectedSceneAudio) SoundManager::instance->playSFX(audioSource);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    look(frame->position(), 3.2f);
    co_await letStarOut();
    look({}, 5);
    if (puzzleCreateCount < static_cast<int>(sceneInstantiatePoses.size())) {
        endConfetti();
        moveBgCreatePuzzle();
        co_return;
    }
    if (selectedSceneAudio) audioSource->stop();
    co_await showAll();
    gameOver();
}

void SceneManagerJigsawPuzzle::letBirdsGo() {
    constexpr float asunder = 1.8f, up = 10;
    for (auto& bird : birds) {
        motion::stopAll(bird);
        bird->get<Animator>()->play("fly");
        moveBy(bird, {asunder * bird->position().x, up}, 1.5f).ease(Ease::quadIn).then([bird] { bird->destroy(); });
    }
    birds.clear();
}

/// Somebody in the picture waves until the child touches it, and steps out of it.
Routine SceneManagerJigsawPuzzle::letStarOut() {
    auto scene = instantiatedScenes.at(puzzleCreateCount - 1);
    for (auto& figure : scene->allBelow<Figure>())
        if (figure->figureName() == scene->get<LivingScene>()->star) waving = figure;
    if (waving->get<Animator>()->knows("wave")) waving->get<Animator>()->play("wave");
    finished->show();
    help->hurry();
    co_await until([this] { return !finished->isShown(); });
    auto star = stars.at(puzzleCreateCount - 1);
    star->getBelow<Figure>(true)->become(scene->get<LivingScene>()->star);
    star->setPosition(waving->position());
    Vec2 size = star->localScale();
    star->setLocalScale(size * 0.4f);
    star->show();
    waving->hide();
    waving = nullptr;
    play(steps, {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), star->position() + Vec2{0, 1});
    star->getBelow<Animator>()->play("happy");
    scaleTo(star, size, 0.7f);
    constexpr float farthest = 2.8f, halfStar = 1.9f;
    Vec2 besideIt{std::min(farthest, mainCamera()->view().max.x - halfStar), -2.75f};
    co_await jump(star, besideIt, 1.6f, 1, 0.7f);
    star->getBelow<Animator>()->play("dance");
    star->setParent(mainBg);  // and goes on with the train
    co_await seconds(0.9f);
    constexpr Vec2 toTheGround{0, -1.55f};
    moveLocal(star, star->localPosition() + toTheGround, 0.5f).ease(Ease::quadIn);
}

void FinishedPicture::pressed() { hide(); }

/// The finished picture fills the view while all in it are glad.
void SceneManagerJigsawPuzzle::look(Vec2 place, float size) {
    constexpr float time = 0.7f;
    zoomTo(mainCamera(), size, time).ease(Ease::sineInOut);
    move(mainCamera(), place, time).ease(Ease::sineInOut);
}

void Veil::pressed() {
    if (std::exchange(hasFallen, true)) return;
    game().play(SceneManagerJigsawPuzzle::placed, {.overlaps = true});
    get<Collider>()->setOn(false);
    auto print = object().parent();
    shiftOrder(this, 100);
    turnBy(this, -25, 0.8f);
    moveBy(this, {0, -12}, 0.8f).ease(Ease::quadIn).then([this] { hide(); });
    punchScale(print, {0.06f, 0.06f}, 0.6f);
    copyAt(objectTemplate("core/effects/success"), print->position());
    for (auto& animator : print->allBelow<Animator>()) {
        animator->setOn(true);
        if (animator->get<Figure>()) animator->play("happy");
    }
    cheerAll();
}

/// The photographer has hung up all pictures of the day. The child unveils them before those who have stepped out of them.
Routine SceneManagerJigsawPuzzle::showAll() {
    constexpr float apart = 4.25f;
    moveBy(mainBg, {-30, 0}, 1.3f).ease(Ease::quadIn);
    for (size_t i = 0; i < stars.size(); i++) {
        stars[i]->setParent(nullptr);
        stars[i]->setPosition({i % 2 ? 13.f : -13.f, -4.2f});
    }
    pig->setPosition({-14, pig->position().y});
    pigAnimator()->play("pig walk cycle");
    move(pig, {0, pig->position().y}, 1.6f).then([this] { pigAnimator()->play("clap"); });
    co_await seconds(1.1f);
    auto board = exhibition->child(0);
    for (size_t i = 0; i < sceneInstantiatePoses.size(); i++) {
        auto picture = copy(print, board);
        picture->setLocalPosition({(static_cast<float>(i) - 1) * apart, 0});
        auto scene = copy(allScenes.at(i), picture);
        scene->setLocalPosition({0, 0});
        shiftOrder(scene, 101);
    }
    exhibition->show();
    JoinsIn::call();
    help->hurry();
    co_await until([] { return std::ranges::all_of(findAll<Veil>(), [](auto& veil) { return veil->hasFallen; }); });
    pigAnimator()->play("dance");
    JoinsIn::goOn();
}

}  // namespace scene_jigsaw
