#include "town/fair/booths.h"

#include "core/helpers/draw.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "world/world.h"

namespace fair {

// ---- Wheels

void FortuneWheel::frame() {
    if (!goesAlong) return;
    constexpr float perPixel = 0.12f, least = 0.11f;  // degrees a frame; with less it comes to rest
    auto& finger = ::pointer();
    Vec2 place = finger.pushing(), way = place - std::exchange(fingerBefore, place);
    float push = least + perPixel * way.length();
    bool isSeen = mainCamera()->view().meets(get<Collider>()->bounds());
    if (isHeld || !isSeen || !isPointerDown() || finger.isNew || finger.holdsGlass || push <= std::abs(speed)) return;
    stopRoutines();
    speed = way.x < -std::abs(way.y) ? push : -push;  // only a swipe to the left turns it that way, not one up or down
    run(coast());
}

void FortuneWheel::stepped(float degrees) {
    if (ratchet(degrees, 45)) punchTurn(pointer, degrees > 0 ? 16.f : -16.f, 0.2f);
}

void PresentWheel::pressed() {
    if (isDoorOpen) return;
    hasGiven = false;
    wasTurning = std::abs(speed) > 0.5f;
    FortuneWheel::pressed();
}

void PresentWheel::tapped() {
    World::soundFrom("ratchet", position());
    if (wasTurning) return;
    speed = -0.8f * brisk;
    run(coast());
}

void PresentWheel::stepped(float degrees) {
    FortuneWheel::stepped(degrees);
    if (!isHeld && std::abs(degrees) >= brisk && !hasGiven) run(openShutterDoor());
}

Routine PresentWheel::openShutterDoor() {
    While open(isDoorOpen);
    hasGiven = true;
    World::soundFrom("door", shutterDoor->position());
    co_await scaleTo(shutterDoor, Vec2{1, 0.1f}, 0.5f);
    presents->give();
    co_await seconds(0.5f);
    co_await scaleTo(shutterDoor, Vec2{1, 1}, 0.5f);
}

// ---- The ice-cream cart

void CartHatch::answer() {
    if (!isOpen) return Shutter::answer();
    punchScale(object().parent(), {0.04f, -0.04f}, 0.3f);
    World::soundFrom("boing-small", position());
}

IceCreamCart::IceCreamCart() {
    takes = "Food";
    change = Conversion::none;
    seconds = 0.5f;
    throwsOut = isOpen = false;
}

void IceCreamCart::done(Ref<Movable> ice) {
    if (ice) ice->flyTo(*iceCreamSpawnPoint);
}

// ---- Tickets

void TicketVendingMachine::swallowed(Movable&) { printing = run(print()); }

Routine TicketVendingMachine::print() {
    auto coin = copy(lyingCoin, belly);
    coin->setLocalPosition({coinCount * 0.35f, 1});
    World::soundFrom("coin", position());
    co_await moveLocal(coin, {coinCount * 0.35f, 0}, 1).ease(Ease::bounceOut);
    if (coinCount < 3)
        coinCount++;
    else
        coin->destroy();
    auto ticket = copyAt(ticketTemplate, ticketSlot->position())->get<Movable>();
    ticketSlot->open(false);
    ticket->putInto(*ticketSlot);
    Vec2 out = ticketSlot->object().localPosition();
    ticketSlot->object().setLocalPosition(out - Vec2{0, 0.8f});
    co_await moveLocal(ticketSlot, out, 0.8f).ease(Ease::backOut);
    ticketSlot->open(true);
}

// ---- Dolls

constexpr float peeping = 2.2f, moving = 0.25f;  // seconds

void WhackingDoll::moveUp() {
    motion::stopAll(&object());
    moveLocal(&object(), startPlace, moving).then([this] { get<Collider>()->setOn(true); });
}

void WhackingDoll::moveDown() {
    motion::stopAll(&object());
    get<Collider>()->setOn(false);
    moveLocal(&object(), startPlace - Vec2{0, 1.3f}, moving);
}

void WhackingDoll::answer() {
    World::effectAt(objectTemplate("core/effects/pop"), position() + Vec2{0, 1});
    World::soundFrom("squeak", position());
    moveDown();
    onTap();
}

void WhackDollMachine::change() {
    up = drawOther(static_cast<int>(dolls.size()), {up});
    for (auto& doll : dolls) doll == dolls[up] ? doll->moveUp() : doll->moveDown();
}

void WhackDollMachine::hurry() {
    stopCalls();
    every(0.4f, peeping, &WhackDollMachine::change);
}

// ---- The seal

void CircusSeal::came(Movable&) {
    juggled->play("Juggle");
    seal->raise("juggling");
    World::loop("juggling", object());
}

void CircusSeal::left(Movable&) {
    if (first()) return;
    juggled->reset();
    seal->lower("juggling");
    World::endLoop("juggling", object());
}

}  // namespace fair
