#include "farm/car_yard/car_yard.h"

#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/while.h"
#include "world/creature.h"
#include "world/spray_can.h"
#include "world/world.h"

namespace car_yard {

// ---- Washing

void Soap::started() {
    Vec2 full = object().localScale();
    object().setLocalScale(0);
    scaleTo(this, full, 0.25f).ease(Ease::backOut);
}

void Soap::rinse() {
    if (std::exchange(isGoing, true)) return;
    get<Collider>()->setOn(false);
    float time = randomFloat(0.5f, 1);
    moveBy(this, {0, -0.5f}, time).ease(Ease::quadIn);
    fade(get<Sprite>(), 0, time).then([this] { destroy(); });
}

void CarBrush::pressed() {
    Rail::pressed();
    get<Animator>()->play("brush");
    World::loop(hum, object());
}

void CarBrush::travel(float to) {
    Rail::travel(to);
    for (float x = -reach; x <= reach; x += reach / 5)
        soapAt(position() + Vec2{x + randomFloat(-0.3f, 0.3f), randomFloat(-0.6f, -0.1f)});
}

void CarBrush::released() {
    get<Animator>()->play("idle");
    World::endLoop(hum, object());
    Rail::released();
}

/// Not on somebody in front of the car, and not where there is some.
void CarBrush::soapAt(Vec2 place) {
    constexpr float apart = 0.38f;
    for (auto& one : collidersInCircle(place, apart))
        if (one->get<Soap>()) return;
    Ref<Object> car;
    for (auto& one : collidersAt(place)) {
        if (one->get<Creature>()) return;
        if (one->object().tag != "car") continue;
        car = &one->object();
        break;
    }
    if (!car) return;
    auto foam = copyAt(soap, place, car->parent());
    foam->setLocalTurn(randomFloat(0, 350));
    foam->setLocalScale(foam->localScale() * randomFloat(0.8f, 1.3f));
}

GardenHose::GardenHose() {
    does = "";
    sound = "water";
}

void GardenHose::dragged() {
    if (!isWorking()) return;
    Vec2 end = nozzle->position(), start{get<Collider>()->bounds().min.x, end.y};
    for (auto& hit : castBox(start, {0.2f, 1}, 0, {1, 0}, end.x + reach - start.x))
        if (auto soap = hit.collider->get<Soap>()) soap->rinse();
}

// ---- Painting

PaintMachine::PaintMachine() {
    takes = "SprayCan";
    pile = Pile::refused;
    size = 0.8f;
}

std::string PaintMachine::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&cans});
    return mistake.empty() ? Spot::mistakeInScene() : mistake;
}

void PaintMachine::mix(int colour) {
    if (!isAtWork) run(make(cans.at(static_cast<size_t>(colour))));
}

Routine PaintMachine::make(Ref<Object> can) {
    if (auto waiting = first()) pushOut(*waiting);
    While mixing(isAtWork);
    object().getAbove<Animator>()->play("mix");
    World::soundFrom("bubbles-rise", position());
    co_await seconds(1.5f);
    mixing.end();
    auto thing = copyAt(can, position())->get<Movable>();
    made.add(thing);
    thing->putInto(*this);
    Vec2 full = thing->object().localScale();
    thing->object().setLocalScale(full * 0.2f);
    scaleTo(thing, full, 0.5f).ease(Ease::backOut);
    World::soundFrom("pop", position());
}

// ---- The tractor

TractorWheel::TractorWheel() {
    takes = "Tyre";
    pile = Pile::refused;
}

void TractorWheel::came(Movable& thing) {
    auto tyre = thing.get<Tyre>();
    auto look = get<Sprite>() ? get<Sprite>() : object().add<Sprite>();
    look->picture = thing.get<Sprite>()->picture;
    object().setLocalScale(object().localScale() * (thing.object().scale().y / object().scale().y));
    joy->pictures = tyre->joy;
    joy->play();
    World::soundFrom(tyre->sound, position());
    object().getAbove<Animator>()->play("proud");
    stopCalls();
    after(0.5f, [this] { World::soundFrom("horn", position()); });
    thing.destroy();
}

// ---- Carts

void HandCart::travel(float to) {
    float before = travelled();
    if (coupled) {
        PushCar::travel(to);
        return other->PushCar::travel(other->travelled() + travelled() - before);
    }
    float room = std::abs(other->position().x - position().x) - gap, way = (to - before) * side();
    if (way > room) {
        to = before + std::max(0.f, room) * side();
        setCoupled(true);
    }
    PushCar::travel(to);
}

void HandCart::setCoupled(bool holdsHands) {
    for (auto& cart : {Ref<HandCart>(this), other}) {
        cart->coupled = holdsHands;
        cart->get<Animator>()->play(holdsHands ? "hold" : "wave");
    }
    World::soundFrom(holdsHands ? "click" : "pop", position());
}

void HandCart::released() {
    PushCar::released();
    if (!isTap()) return;
    if (gameSeconds() - lastTap > 1) {
        lastTap = gameSeconds();
        return;
    }
    lastTap = -9;
    if (!coupled) return;
    setCoupled(false);
    rollAway();
    other->rollAway();
}

void HandCart::rollAway() {
    number(travelled(), travelled() - side() * 0.8f, 0.5f, [this](float to) { travel(to); });
}

}  // namespace car_yard
