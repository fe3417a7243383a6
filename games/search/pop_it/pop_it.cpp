#include "games/search/pop_it/pop_it.h"

#include <algorithm>

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace pop_it {

namespace {

PopItGame& game() { return *PopItGame::instance; }
PopPopPuzzlePieceCreator& demo() { return *PopPopPuzzlePieceCreator::instance; }

constexpr int heldInFront = 50;

bool isLocked() { return GameManager::instance->worldLock || game().worldLock; }

}  // namespace

// ---- Bubbles

void ToyBubble::started() {
    ownSprite = get<Sprite>();
    sprite = ownSprite->picture;
}

void ToyBubble::pop() {
    if (std::exchange(isPopped, true)) return;
    object().child(0)->show();
    punchScale(this, {-0.12f, -0.12f}, 0.25f);
    copyAt(objectTemplate("core/effects/pop"), position())->setLocalScale(0.6f);
    game().onPop(ownSprite, static_cast<int>(colour) - 1);
}

void ToyBubble::resetObject() {
    isPopped = false;
    ownSprite->picture = sprite;
}

// ---- Fingers on the toy

void BubblePopping::started() { colliders = object().allBelow<Collider>(); }

void BubblePopping::frame() {
    if (GameManager::instance->worldLock) return;
    auto playing = playingFingers();
    if (playing.empty()) return reset();
    isTouching = true;
    for (auto& finger : playing) {
        auto found = collidersAt(finger.position());
        if (found.empty() || std::ranges::find(colliders, found[0]) == colliders.end()) continue;
        if (finger.isGone)
            touchRecorder.erase(finger.id);
        else if (finger.isNew)
            press(finger.id, found[0]);
        else
            slide(finger.id, found[0]);
    }
}

void BubblePopping::press(int finger, Ref<Collider> bubble) {
    touchRecorder.emplace(finger, bubble);
    bubble->get<ToyBubble>()->pop();
}

/// Only a finger that came down on a bubble goes on popping, and none that another finger rests on.
void BubblePopping::slide(int finger, Ref<Collider> bubble) {
    if (!touchRecorder.contains(finger)) return;
    if (std::ranges::any_of(touchRecorder, [&](auto& one) { return one.second == bubble; })) return;
    touchRecorder[finger] = bubble;
    bubble->get<ToyBubble>()->pop();
}

void BubblePopping::reset() {
    if (!std::exchange(isTouching, false)) return;
    touchRecorder.clear();
    for (auto& bubble : colliders) bubble->object().child(0)->hide();
}

// ---- Pieces

void ToyPiece::pressed() {
    if (isLocked()) return;
    takeUp(heldInFront);
    Drag::onHeld(this);
}

void ToyPiece::dragged() {
    if (!isLocked()) followFinger();
}

void ToyPiece::released() {
    if (!isHeld()) return;
    if (isTouchLost()) return glideBack(0.5f);
    if (GameManager::instance->worldLock) return;
    if (isOnlyTapped()) return hopBack();
    if (!game().worldLock && findPlace()) {
        copyAt(objectTemplate("core/effects/right_move"), position());
        Drag::onAccepted(this);
        return game().placePiece();
    }
    game().play(PopItGame::refused, {.overlaps = true});
    Drag::onRefused(this);
    glideBack(0.5f);
}

Routine PopPopPuzzlePieceCreator::createPuzzle() {
    game().play(PopItGame::cuts);
    game().worldLock = true;
    co_await cutPhotograph();
    scatter();
    resultSprite->colour.a = 0.3f;
    game().popPopCharacter->hide();
    co_await seconds(0.5f);
    game().worldLock = false;
    game().hintAtPiece();
}

/// Also in the middle of its work, when the child has chosen another toy.
void PopPopPuzzlePieceCreator::resetObject() {
    stopRoutines();
    removePieces();
    game().worldLock = false;
}

// ---- Choosing a toy

void PopItGame::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

void PopItGame::appearMenuPopup() {
    hideHint();
    SoundManager::instance->playButtonSound();
    GameManager::instance->worldLock = true;
    menuPopup->show();
}

void PopItGame::popupCloseButtonClick() {
    SoundManager::instance->playButtonSound();
    if (popupCloseButtonClickFirstTime) {
        playMenuObjectClickSound = false;
        startGame(0);
    }
    menuPopup->hide();
    GameManager::instance->worldLock = false;
}

void PopItGame::startGame(int id) {
    if (playMenuObjectClickSound) SoundManager::instance->playButtonSound();
    stopRoutines();
    popCounter = rotateCountAfterPop = dropCounter = 0;
    popupCloseButtonClickFirstTime = false;
    GameManager::instance->worldLock = false;
    if (!std::exchange(ifFirstStart, false)) {
        demo().resultSprite->hide();
        demo().resetObject();
        popPopCharacter->destroy();
        JoinsIn::sendHome();
        isParty = false;
    }
    menuPopup->hide();
    selectedCharacterId = id;
    popPopCharacter = copy(boardTemplates.at(id));
    demo().startCreatePuzzle();
}

// ---- Putting it together

void PopItGame::hintAtPiece() {
    if (std::exchange(showTutorial1, false)) hand->showWay(demo().pieces.front(), demo().cells.front());
}

HelpingHand::Move PopItGame::nextMove() {
    if (menuPopup->isShown()) return {menuPopup->getBelow<Button>()};
    if (!popPopCharacter || worldLock || hand->object().isShown()) return {};
    if (!popping()->isOn()) return demo().nextPiece();
    for (auto& bubble : popPopCharacter->allBelow<ToyBubble>())
        if (!bubble->isPopped) return {bubble};
    return {};
}

void PopItGame::placePiece() {
    hideHint();
    play(placed, {.overlaps = true});
    if (++dropCounter < cellCount) return;
    dropCounter = 0;
    run(afterMatchComplete());
}

Routine PopItGame::afterMatchComplete() {
    co_await seconds(0.3f);
    demo().resultSprite->hide();
    popPopCharacter->show();
    popping()->setOn(true);
    punchScale(popPopCharacter, {0.1f, 0.1f}, 0.5f);
    if (!std::exchange(showTutorial2, false)) co_return;
    hand->object().child("Carried")->hide();
    hand->thing = hand->goal = nullptr;
    hand->isLocalMove = true;
    hand->startPlace = {0, 1.5f};
    hand->endPlace = {0, -1.5f};
    hand->show();
}

// ---- Popping

void PopItGame::onPop(Ref<Sprite> renderer, int index) {
    hideHint();
    play(popCounter % 2 == 0 ? pops : popsHigher, {.overlaps = true});
    popCounter++;
    renderer->picture = poppedBubblePictures.at(index);
    if (isParty || popCounter != static_cast<int>(popPopCharacter->children().size())) return;
    popCounter = 0;
    cheerAll();
    if (rotateCountAfterPop == 1) {
        rotateCountAfterPop = 0;
        resetGame();
    } else {
        rotateCountAfterPop++;
        run(turnOver());
    }
}

void PopItGame::resetPopCharacter() {
    for (auto& bubble : popPopCharacter->allBelow<ToyBubble>()) bubble->resetObject();
}

Routine PopItGame::turnOver() {
    play(turnsOver);
    popping()->setOn(false);
    auto turn = [this](float degrees) { popPopCharacter->setFlip(0, degrees); };
    co_await number(0, 90, 0.5f, turn).ease(Ease::linear);
    resetPopCharacter();
    co_await number(90, 0, 0.5f, turn).ease(Ease::linear);
    popping()->setOn(true);
}

Routine PopItGame::finish() {
    co_await popTogether();
    co_await changeToy();
}

/// The friends come and pop the toy once more, from both sides, and so may the child.
Routine PopItGame::popTogether() {
    isParty = true;
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    JoinsIn::call();
    jump(popPopCharacter, popPopCharacter->position(), 0.5f, 2, 0.9f);
    co_await seconds(0.9f);
    resetPopCharacter();
    auto bubbles = popPopCharacter->allBelow<ToyBubble>();
    std::ranges::stable_sort(bubbles, std::greater(), [](auto& one) { return std::abs(one->position().x); });
    for (auto& bubble : bubbles) {
        bubble->pop();
        co_await seconds(0.12f);
    }
    for (auto& bubble : bubbles) copyAt(objectTemplate("core/effects/right_move"), bubble->position())->setLocalScale(0.6f);
    co_await punchScale(popPopCharacter, {0.12f, -0.08f}, 0.8f);
    endConfetti();
    JoinsIn::sendHome();
    popCounter = 0;
    isParty = false;
}

/// The toy swings back and slides away, and another one slides in and a little too far.
Routine PopItGame::changeToy() {
    play(leaves);
    co_await moveBy(popPopCharacter, {-6, 0}, 0.4f);
    co_await move(popPopCharacter, {20, popPopCharacter->position().y}, 0.5f).ease(Ease::linear);
    popPopCharacter->destroy();
    int id = drawOther(static_cast<int>(boardTemplates.size()), {selectedCharacterId});
    selectedCharacterId = id;
    Vec2 place = boardTemplates[id]->position();
    popPopCharacter = copyAt(boardTemplates[id], {-20, place.y});
    co_await move(popPopCharacter, place + Vec2{6, 0}, 0.5f);
    co_await moveBy(popPopCharacter, {-6, 0}, 0.4f);
    demo().resetObject();
    demo().startCreatePuzzle();
}

}  // namespace pop_it
