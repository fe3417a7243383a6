#include "rewards/tickets/tickets.h"

#include "core/drag/onlooker.h"
#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {
auto& store() { return *ToyStoreGame::instance; }
/// How presents and their balloon answer before they can be had.
void wobble(const Ref<Object>& thing) {
    motion::punchScale(thing, {0.08f, -0.1f}, 0.4f);
    play(AudioClip("boing-small"));
}
}  // namespace

// ---- The ticket

void TicketStand::pressed() {
    if (!store().canDragTicket || store().tickets() < 1) {
        if (store().tickets() < 1) log("ticket count = 0");
        if (!motion::isAnyRunning(&object())) shakeTurn(this, 6, 0.4f);
        return play(store().noSound);
    }
    playClick();
    auto ticket = copyAt(ticketTemplate, touchingFinger().position());
    if (ticket->get<HeldTicket>()->fliesBack) store().showTickets(store().tickets() - 1);
    handTouchTo(ticket);
}

void HeldTicket::dragged() {
    if (isGone) return;
    setPosition(touchingFinger().position());
    if (!fliesBack && isAtMouth()) beEaten();
}

bool HeldTicket::isAtMouth() const {
    auto around = collidersInBox(position(), object().localScale());
    return std::ranges::any_of(around, [](auto& one) { return one->name() == "Mouth"; });
}

void HeldTicket::beEaten() {
    isGone = true;
    destroy();
    store().spendTicket();
}

void HeldTicket::released() {
    if (isGone) return;
    setPosition(touchingFinger().position());  // it has gone on since the last drag
    if (!isTouchLost() && isAtMouth()) return beEaten();
    isGone = true;
    play(store().fallSound);
    if (fliesBack) {
        run(flyBack());
        return;
    }
    moveBy(this, {0, 0.5f}, 0.3f).then([this] {
        move(this, {position().x, -10}, 1).ease(Ease::quadIn).then([this] { destroy(); });
    });
}

/// Until it is there, no other one is taken.
Routine HeldTicket::flyBack() {
    store().canDragTicket = false;
    co_await moveBy(this, {0, 0.5f}, 0.2f).ease(Ease::linear);
    co_await move(this, store().stand->object().child("Paper")->position(), 0.35f).ease(Ease::linear);
    store().canDragTicket = true;
    store().showTickets(store().tickets());
    destroy();
}

int ToyStoreGame::tickets() const {
    auto& player = GameManager::instance->gameData;
    return std::clamp(static_cast<int>(toyPictures.size()) - player.totalNumberOfActiveToy, 0, player.avalableTicketCount);
}

void ToyStoreGame::showTickets(int count) {
    ticket->text = std::to_string(count);
    stand->object().child("Paper")->setShown(count > 0);
}

// ---- The shop

void ToyStoreGame::started() {
    toyPictures = allGifts()->toyPictures;
    beginVisit(Badge::toys, music);
    showTickets(tickets());
    help->next = [this] { return isWorldLocked() ? HelpingHand::Move{} : asked; };
    if (tickets() > 0) return ask(stand->object().child("Paper"), machine->object().child("Mouth"));
    toToys->get<Animator>()->play("pulse");
}

void ToyStoreGame::ask(Ref<Object> thing, Ref<Object> goal) {
    asked = {thing, goal};
    help->hurry();
}

void ToyStoreGame::spendTicket() {
    canDragTicket = false;
    ask();
    showTickets(tickets() - 1);
    toToys->object().parent()->hide();
    play(bite);
    run(feedMachine());
}

/// The machine chews it and burps, and the glass before the presents slides aside.
Routine ToyStoreGame::feedMachine() {
    play(ticketSound, {.delay = 0.4f});
    machine->play("chew");
    guest->play("welcome");
    cashRegister->play("ring_up");
    co_await seconds(2);
    play(slidingSound);
    co_await move(glass, glassOpen->position(), 1);
    canOpenPresent = true;
    fidgeting = run(takeTurns());
    ask(presents.at(0));
}

/// They take turns in asking to be chosen.
Routine ToyStoreGame::takeTurns() {
    constexpr size_t hops = 3;
    for (size_t hop = 0;; hop++) {
        presents.at(hop / hops % presents.size())->play("offer_itself");
        co_await seconds(1);
    }
}

Routine ToyStoreGame::fidget(Ref<Animator> box) {
    for (;;) {
        box->play("offer_itself");
        co_await seconds(1);
    }
}

// ---- The presents

void ToyPresent::created() {
    object().child("Box")->get<Sprite>()->picture = paper;
    object().child("Lid")->get<Sprite>()->picture = lid;
}

void ToyPresent::pressed() { store().openPresent(&object()); }

void ToyStoreGame::openPresent(Ref<Object> box) {
    if (!std::exchange(canOpenPresent, false)) {
        if (!motion::isAnyRunning(box)) wobble(box);
        return;
    }
    playClick();
    fidgeting.stop();
    ask();
    run(unpack(box));
}

Routine ToyStoreGame::unpack(Ref<Object> box) {
    shiftOrder(box, 300);
    scaleTo(box, box->localScale() * 1.9f, 0.7f);
    co_await jump(box, unpackPlace->position(), 1.5f, 1, 0.7f);
    box->get<Animator>()->play("burst_open");
    play(giftOpenSound, {.delay = 0.5f});
    co_await seconds(0.8f);
    raiseBalloon(box->position());
}

void ToyStoreGame::inflateBalloon(int id, float length, float size) {
    balloon->id = id;
    showWhole(balloon->toy, toyPictures.at(id), length);
    balloon->show();
    balloon->object().setLocalScale(0.3f);
    play(fallSound);
    scaleTo(balloon, size, 0.8f).ease(Ease::backOut);
}

void ToyStoreGame::raiseBalloon(Vec2 from) {
    auto& player = GameManager::instance->gameData;
    int id = player.totalNumberOfActiveToy++;
    player.avalableTicketCount--;
    GameManager::instance->saveGameData();
    balloon->setPosition(from + Vec2{0, 2.6f});
    inflateBalloon(id, 2.5f, 1);
    moveBy(balloon, {0, 2.4f}, 1.2f).ease(Ease::sineOut);
    cheerAll();
    run(moveOn(1.9f));
}

// ---- To the toys

void ToyStoreGame::goToToys() {
    hasNoNewToy = true;
    canDragTicket = false;
    toToys->object().parent()->hide();
    ask();
    run(moveOn(0));
}

Routine ToyStoreGame::moveOn(float delay) {
    co_await seconds(delay);
    SoundManager::instance->playEndSound();
    auto circle = endCircle->get<ClosingCircle>();
    constexpr Vec2 face{0, 2.7f};
    circle->setPosition(hasNoNewToy ? machine->position() + face : balloon->toy->bounds().middle());
    co_await circle->close(0.7f);
    shop->hide();
    playArea->show();
    if (!hasNoNewToy) {
        balloon->object().setParent(playArea);
        floatBalloon(-1);
    }
    co_await circle->open(0.7f);
    canPopBalloon = true;
    if (!hasNoNewToy) ask(balloon);
}

/// From side to side, as far as it is not behind a button.
void ToyStoreGame::floatBalloon(float side) {
    constexpr float farthest = 5.5f, besideButton = 3.1f;
    float x = side * std::min(farthest, mainCamera()->view().max.x - besideButton);
    move(balloon, {x, balloon->position().y}, 4).ease(Ease::sineInOut).then([this, side] { floatBalloon(-side); });
}

void ToyBalloon::pressed() {
    if (!store().canPopBalloon) return wobble(&object());
    play(store().blastSound);
    store().ask();
    onFreed(id, toy->position());
    copyAt(objectTemplate("core/effects/pop"), position() + Vec2{0, 2.3f});
    destroy();
}
