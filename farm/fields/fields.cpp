#include "farm/fields/fields.h"

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/palette.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "farm/soaked.h"
#include "world/world.h"

namespace fields {

// ---- The shovel

void DiggingPlace::came(Movable& shovel) { run(dig(&shovel)); }

Routine DiggingPlace::dig(Ref<Movable> shovel) {
    open(false);
    get<Animator>()->play("dig");
    World::soundFrom("digging", position());
    co_await seconds(0.8f);
    if (digs < looser.size()) soil->picture = looser[digs++];
    World::effectAt(objectTemplate("farm/crumbs"), position());
    co_await seconds(1.5f);
    open(true);
    pushOut(*shovel);
}

// ---- The sprinkler

Sprinkler::Sprinkler() {
    does = "";
    sound = "water";
}

void Sprinkler::pressed() {
    if (!get<Movable>()->spot()) HoldProp::pressed();
}

void Sprinkler::dragged() {
    if (!isWorking() && get<Movable>()->isCarried()) HoldProp::pressed();  // off what it stood on
    if (!isWorking()) return;
    farm::Plant::rainFrom(position() + Vec2{0, height}, 0.8f);
    farm::Soaked::wetIn({position() - Vec2{0.7f, 0}, position() + Vec2{0.7f, height}}, colour("sea-light"));
}

// ---- The plane

void WateringPlane::started() { home = position(); }

void WateringPlane::summon() {
    job.stop();
    rain(false);
    job = run(visit());
}

Routine WateringPlane::visit() {
    constexpr float staysFor = 15;
    double called = gameSeconds();
    co_await fly(home + goal, 1);
    rain(true);
    co_await leaveIn(staysFor - static_cast<float>(gameSeconds() - called));
}

Routine WateringPlane::leaveIn(float delay) {
    co_await seconds(delay);
    rain(false);
    World::soundFrom("horn", position());
    punchTurn(&object(), 16, 1);
    co_await seconds(1);
    co_await fly(home, -1);
    number(tank->level, 10, 1, [this](float level) { tank->fill(tank->colour, level - tank->level); });
    onHome();
}

Routine WateringPlane::fly(Vec2 to, float side) {
    While flying(isFlying);
    motion::stopAll(&object());
    World::loop(motor, object());
    turnTo(&object(), side * 10, 0.3f);
    Vec2 from = position(), middle = mix(from, to, 0.5f) + Vec2{side * 3.4f, 0};
    float length = std::max(2.f, distance(from, to) / 3);  // at home it flies a lap
    std::vector<Vec2> way{from, middle, to};
    co_await follow(&object(), way, length).ease(Ease::sineInOut);
    turnTo(&object(), 0, 0.5f);
    World::endLoop(motor, object());
}

void WateringPlane::rain(bool rains) {
    isRaining = rains && tank->level > 0;
    isRaining ? shower->play() : shower->stop();
    isRaining ? World::loop(water, object()) : World::endLoop(water, object());
}

void WateringPlane::frame() {
    if (!isRaining) return;
    constexpr float lasts = 14, street = -2.6f;
    tank->pour(10 / lasts * frameSeconds());
    Vec2 from = shower->position();
    farm::Plant::rainFrom(from, 0.7f);
    farm::Soaked::wetIn({{from.x - 0.6f, street}, {from.x + 0.6f, from.y}}, tank->colour);
    if (tank->level <= 0) rain(false);
}

/// On its way it just nods.
void WateringPlane::pressed() {
    isHeld = !isFlying;
    punchScale(&object(), Vec2{0.08f, -0.08f}, 0.4f);
    World::soundFrom("boing-small", position());
    if (!isHeld) return;
    job.stop();
    rain(true);
    grip = position().x - touchingFinger().position().x;
}

void WateringPlane::dragged() {
    if (!isHeld) return;
    Rect view = mainCamera()->view();
    setPosition({std::clamp(touchingFinger().position().x + grip, view.min.x + 1, view.max.x - 1), position().y});
}

void WateringPlane::released() {
    constexpr float staysEmpty = 2.8f, staysFull = 9.8f;
    if (std::exchange(isHeld, false)) job = run(leaveIn(mix(staysEmpty, staysFull, tank->level / 10)));
}

// ---- Its phone

void PlanePhone::answer() {
    if (isCalling) return;
    if (!plane->canCome()) {
        World::soundFrom("boing-small", position());
        return void(punchTurn(phone, 8, 0.4f));
    }
    isCalling = true;
    plane->summon();
    run(call());
}

Routine PlanePhone::call() {
    World::soundFrom("bell", position());
    punchTurn(phone, 14, 1.6f);
    scaleTo(hole, 1, 1.2f).ease(Ease::backOut);
    co_await seconds(2);
    jump(phone, hole->position(), 1, 1, 0.6f);
    co_await scaleTo(phone, 0, 0.6f).ease(Ease::quadIn);
    get<Collider>()->setOn(false);
    World::soundFrom("gulp", position());
    co_await scaleTo(hole, 0, 0.4f);
}

/// The child may have pulled the plane along without calling it.
void PlanePhone::comeBack() {
    if (isCalling) run(riseAgain());
}

Routine PlanePhone::riseAgain() {
    co_await scaleTo(hole, 1, 0.5f).ease(Ease::backOut);
    World::soundFrom("pop", position());
    jump(phone, object().position(), 1, 1, 0.6f);
    co_await scaleTo(phone, 1, 0.6f);
    get<Collider>()->setOn(true);
    co_await scaleTo(hole, 0, 0.4f);
    isCalling = false;
}

// ---- The cob

std::string CobMouth::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&makes});
    return mistake.empty() ? Gulp::mistakeInScene() : mistake;
}

/// For whatever food the child carries.
void CobMouth::frame() {
    auto held = draggedObject();
    bool gapes = held && held->get<Food>();
    if (std::exchange(isGaping, gapes) == gapes) return;
    gapes ? face->raise("hungry") : face->lower("hungry");
}

void CobMouth::swallowed(Movable&) {
    face->play("chew");
    World::soundFrom("munch", position());
    after(1.4f, &CobMouth::make);
}

void CobMouth::make() {
    World::soundFrom("burp", position());
    made.make(randomOf(makes), inside->position())->putInto(*inside);
}

// ---- The belts

void CobBelt::began(Spot& place) {
    auto thing = runsToCob() ? nullptr : cob->inside->first();
    if (!thing) return;
    thing->putInto(place);
    Vec2 full = thing->object().localScale();
    thing->object().setLocalScale(full * 0.3f);
    scaleTo(thing, full, 0.4f).ease(Ease::backOut);
}

void CobBelt::ended(Spot& place) {
    auto thing = place.first();
    if (!thing) return;
    if (runsToCob() && !leadsIn) return thing->putInto(*cob->inside);
    if (runsToCob() && cob->wants(*thing)) return thing->putInto(*cob);
    World::soundFrom("whoosh", place.position());
    // The ramp throws things the way it runs.
    leadsIn ? thing->letGo(World::speedOf({pace < 0 ? -8.f : 8.f, 10})) : place.pushOut(*thing);
}

void HarvestBelt::frame() {
    pace = next->pace;
    Belt::frame();
}

void HarvestBelt::ended(Spot& place) {
    auto thing = place.first();
    if (!thing) return;
    constexpr float reach = 2.3f;  // there is always one of its places
    for (auto& one : next->slots)
        if (pace > 0 && one->object().isShown() && !one->first() && distance(one->position(), place.position()) < reach)
            return thing->flyTo(*one);
    World::soundFrom("whoosh", place.position());
    place.pushOut(*thing);
}

void BeltControls::runFaster() {
    step = (step + 1) % paces.size();
    apply();
}

void BeltControls::setReversed(bool isNow) {
    isReversed = isNow;
    apply();
}

void BeltControls::apply() {
    for (auto& belt : belts) belt->pace = isReversed ? -paces[step] : paces[step];
    wheels->speed = paces[step];
    wheels->play(isReversed ? "backwards" : "forwards");
    turnTo(knob, -50 * static_cast<float>(step), 0.25f);
    constexpr Colour pressed{0.6f, 0.65f, 0.6f}, ready{1, 1, 1};
    forwards->colour = isReversed ? ready : pressed;
    backwards->colour = isReversed ? pressed : ready;
}

}  // namespace fields
