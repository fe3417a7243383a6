#include "town/fair/booths.h"

#include "core/helpers/draw.h"
#include "world/world.h"

namespace fair {

// ---- Wheels

void FortuneWheel::stepped(float degrees) {
    constexpr float field = 45;
    if (std::floor(turned() / field) == std::floor((turned() - degrees) / field)) return;
    World::soundFrom(wheelRotate, position());
    punchTurn(pointer, degrees > 0 ? 16.f : -16.f, 0.2f);
}

void PresentWheel::pressed() {
    if (isDoorOpen) return;
    hasSpawnedGiftBox = false;
    wasTurning = std::abs(speed) > 0.5f;
    FortuneWheel::pressed();
}

void PresentWheel::tapped() {
    World::soundFrom(wheelRotate, position());
    if (wasTurning) return;
    speed = -0.8f * brisk;
    run(coast());
}

void PresentWheel::stepped(float degrees) {
    FortuneWheel::stepped(degrees);
    if (!isHeld && std::abs(degrees) >= brisk && !hasSpawnedGiftBox) run(openShutterDoor());
}

Routine PresentWheel::openShutterDoor() {
    isDoorOpen = hasSpawnedGiftBox = true;
    World::soundFrom("door", shutterDoor->position());
    co_await scaleTo(shutterDoor, Vec2{1, 0.1f}, 0.5f);
    giftBoxDropPoint->give();
    co_await seconds(0.5f);
    co_await scaleTo(shutterDoor, Vec2{1, 1}, 0.5f);
    isDoorOpen = false;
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
    auto coin = copy(dummyCoinTemplate, coinDropZone);
    coin->setLocalPosition({coinCount * 0.35f, 1});
    World::soundFrom(putCoin, position());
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

void WhackingDoll::moveUp() {
    motion::stopAll(&object());
    moveLocal(&object(), startPlace, moveSpeed).then([this] { get<Collider>()->setOn(true); });
}

void WhackingDoll::moveDown() {
    motion::stopAll(&object());
    get<Collider>()->setOn(false);
    moveLocal(&object(), startPlace - Vec2{0, 1.3f}, moveSpeed);
}

void WhackingDoll::answer() {
    World::effectAt(objectTemplate("core/effects/pop"), position() + Vec2{0, 1});
    World::soundFrom("squeak", position());
    moveDown();
    onTap();
}

void WhackDollMachine::runMachine() {
    up = drawOther(static_cast<int>(dollCollection.size()), {up});
    for (auto& doll : dollCollection) doll == dollCollection[up] ? doll->moveUp() : doll->moveDown();
}

void WhackDollMachine::hurry() {
    stopCalls();
    every(0.4f, waitTime, &WhackDollMachine::runMachine);
}

// ---- The seal

void CircusSeal::came(Movable&) {
    animController->play("Juggle");
    seal->play("juggle");
    World::loop(sealPlay, object());
}

void CircusSeal::left(Movable&) {
    if (first()) return;
    animController->reset();
    seal->play("idle");
    World::endLoop(sealPlay, object());
}

}  // namespace fair
