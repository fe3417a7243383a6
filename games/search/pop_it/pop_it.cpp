#include "games/search/pop_it/pop_it.h"

#include <algorithm>

#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/hint_hand/unasked_help.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace pop_it {

namespace {

PopItGame& game() { return *PopItGame::instance; }
ToyCutter& cutter() { return *ToyCutter::instance; }

constexpr int heldInFront = 50;

}  // namespace

// ---- Bubbles

void ToyBubble::pop() {
    if (std::exchange(isPopped, true)) return;
    object().child(0)->show();
    punchScale(this, {-0.12f, -0.12f}, 0.25f);
    copyAt(objectTemplate("core/effects/pop"), position())->setLocalScale(0.6f);
    get<Sprite>()->picture = game().poppedPictures.at(static_cast<int>(colour) - 1);
    game().onPop();
}

void ToyBubble::mend() {
    isPopped = false;
    object().child(0)->hide();  // the finger may have lifted while the toy turned
    get<Sprite>()->picture = whole;
}

// ---- Fingers on the toy

void BubblePopping::started() { colliders = object().allBelow<Collider>(); }

void BubblePopping::frame() {
    if (GameManager::instance->worldLock) return;
    auto playing = playingFingers();
    if (playing.empty()) return reset();
    isTouching = true;
    for (auto& finger : playing) {
        Vec2 now = finger.position(), before = std::exchange(places.try_emplace(finger.id, now).first->second, now);
        alongWay(finger.isNew || finger.isGone ? now : before, now, [&](Vec2 place) {
            touch(finger, place);
            return true;
        });
    }
}

void BubblePopping::touch(const Finger& finger, Vec2 place) {
    auto found = collidersAt(place);
    if (found.empty() || std::ranges::find(colliders, found[0]) == colliders.end()) return;
    if (finger.isGone)
        touched.erase(finger.id);
    else if (finger.isNew)
        press(finger.id, found[0]);
    else
        slide(finger.id, found[0]);
}

void BubblePopping::press(int finger, Ref<Collider> bubble) {
    touched.emplace(finger, bubble);
    bubble->get<ToyBubble>()->pop();
}

/// Only a finger that came down on a bubble goes on popping, and none that another finger rests on.
void BubblePopping::slide(int finger, Ref<Collider> bubble) {
    if (!touched.contains(finger)) return;
    if (std::ranges::any_of(touched, [&](auto& one) { return one.second == bubble; })) return;
    touched[finger] = bubble;
    bubble->get<ToyBubble>()->pop();
}

void BubblePopping::reset() {
    if (!std::exchange(isTouching, false)) return;
    touched.clear();
    for (auto& bubble : colliders) bubble->object().child(0)->hide();
}

// ---- Pieces

void ToyPiece::pressed() {
    if (game().piecesLock) return stir();
    game().hideHint();
    takeUp(heldInFront);
    Drag::onHeld(this);
}

void ToyPiece::dragged() {
    if (isHeld() && !game().piecesLock) followFinger();
}

void ToyPiece::released() {
    if (!isHeld()) return;
    if (isTouchLost()) return glideBack(0.5f);
    if (isOnlyTapped()) return hopBack();
    if (!game().piecesLock && findPlace()) {
        copyAt(objectTemplate("core/effects/success"), position());
        Drag::onAccepted(this);
        return game().placePiece();
    }
    play(game().refusedSound, {.overlaps = true});
    Drag::onRefused(this);
    glideBack(0.5f);
}

Routine ToyCutter::createPuzzle() {
    InputLock::Hold untilCut(game().piecesLock);
    play(game().cutSound);
    co_await cutPhotograph();
    scatter();
    resultSprite->colour.a = 0.3f;
    game().toy->hide();
    co_await seconds(0.5f);
    game().hintAtPiece();
}

void ToyCutter::stop() {
    stopRoutines();
    removePieces();
}

// ---- Choosing a toy

void PopItGame::openMenu() {
    hideHint();
    playClick();
    menu->show();
}

void PopItGame::hideMenu() {
    playClick();
    menu->hide();
}

/// Who has not chosen anything yet gets the first toy.
void PopItGame::closeMenu() {
    hideMenu();
    if (!toy) begin(0);
}

void PopItGame::choose(int id) {
    hideMenu();
    begin(id);
}

void PopItGame::begin(int id) {
    stopRoutines();
    poppedCount = placedCount = 0;
    isTurnedOver = false;
    if (toy) {
        cutter().resultSprite->hide();
        cutter().stop();
        toy->destroy();
    }
    toyNumber = id;
    toy = copy(toys.at(id));
    cutter().start();
}

// ---- Putting it together

void PopItGame::hintAtPiece() {
    if (!menu->isShown() && std::exchange(isWayToShow, false)) hand->showWay(cutter().pieces.front(), cutter().cells.front());
}

HelpingHand::Move PopItGame::nextMove() {
    if (menu->isShown()) return {menu->getBelow<Button>()};
    if (!toy || piecesLock || hand->object().isShown()) return {};
    if (!popping()->isOn()) return cutter().nextPiece();
    for (auto& bubble : toy->allBelow<ToyBubble>())
        if (!bubble->isPopped) return {bubble};
    return {};
}

void PopItGame::placePiece() {
    play(placedSound, {.overlaps = true});
    if (++placedCount < static_cast<int>(cutter().pieces.size())) return;
    placedCount = 0;
    run(giveToy());
}

Routine PopItGame::giveToy() {
    co_await seconds(0.3f);
    cutter().resultSprite->hide();
    toy->show();
    popping()->setOn(true);
    punchScale(toy, {0.1f, 0.1f}, 0.5f);
    if (!menu->isShown() && std::exchange(isSlideToShow, false)) showSlide();
}

/// From bubble to bubble, as only a finger that comes down on one pops others on its way.
void PopItGame::showSlide() {
    auto bubbleNear = [this](Vec2 place) {
        return std::ranges::min(toy->allBelow<ToyBubble>(), {}, [&](auto& one) { return distance(one->position(), place); })
            ->position();
    };
    hand->object().child("Carried")->hide();
    hand->thing = hand->goal = nullptr;
    hand->isLocalMove = false;
    hand->startPlace = bubbleNear({0, 1.5f});
    hand->endPlace = bubbleNear({hand->startPlace.x, -1.5f});
    hand->show();
}

// ---- Popping

void PopItGame::onPop() {
    hideHint();
    help->get<UnaskedHelp>()->getOn();
    play(poppedCount % 2 == 0 ? popSound : higherPopSound, {.overlaps = true});
    poppedCount++;
    if (poppedCount != static_cast<int>(toy->children().size())) return;
    poppedCount = 0;
    cheerAll();
    isTurnedOver = !isTurnedOver;
    run(isTurnedOver ? turnOver() : changeToy());
}

Routine PopItGame::turnOver() {
    play(turnSound);
    popping()->setOn(false);
    auto turn = [this](float degrees) { toy->setFlip(0, degrees); };
    co_await motion::number(toy, 0, 90, 0.5f, turn).ease(Ease::linear);  // ends with this toy, if another one is chosen
    for (auto& bubble : toy->allBelow<ToyBubble>()) bubble->mend();
    co_await motion::number(toy, 90, 0, 0.5f, turn).ease(Ease::linear);
    popping()->setOn(true);
}

/// The toy swings back and slides away, and another one slides in and a little too far.
Routine PopItGame::changeToy() {
    play(leaveSound);
    co_await moveBy(toy, {-6, 0}, 0.4f);
    co_await move(toy, {20, toy->position().y}, 0.5f).ease(Ease::linear);
    toy->destroy();
    toyNumber = drawOther(static_cast<int>(toys.size()), {toyNumber});
    auto next = toys[toyNumber];
    Vec2 place = next->position();
    toy = copyAt(next, {-20, place.y});
    co_await move(toy, place + Vec2{6, 0}, 0.5f);
    co_await moveBy(toy, {-6, 0}, 0.4f);
    cutter().stop();
    cutter().start();
}

}  // namespace pop_it
