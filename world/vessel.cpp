#include "world/vessel.h"

#include "engine/palette.h"
#include "world/tint.h"
#include "world/world.h"

void Vessel::fill(const Colour& with, float amount) {
    colour = with;
    level = std::min(full, level + amount / size);
    show();
}

float Vessel::pour(float amount) {
    float given = std::min(level * size, amount);
    level -= given / size;
    show();
    return given;
}

void Vessel::show() {
    if (!content) return;
    content->fill = level / full;
    content->colour = colour;
}

/// Drops out of its mouth, which fall as far as into the place, not over what is painted below it.
static Ref<Object> streamFrom(const Vessel& vessel, const Spot& place) {
    constexpr float dropSize = 0.2f, shortest = 0.15f;
    auto stream = copyAt(objectTemplate("world/props/stream"), vessel.object().world()(vessel.mouth));
    stream->setDepth(vessel.object().depth() - 0.001f);
    auto drops = stream->get<Particles>();
    drops->tints = {vessel.colour};
    float way = std::max(shortest, stream->position().y - place.position().y - dropSize), speed = drops->speed.x;
    float time = (std::sqrt(speed * speed + 2 * drops->gravity * way) - speed) / drops->gravity;
    drops->life = {time * 0.8f, time};
    return stream;
}

Routine Vessel::tip(Ref<Vessel> into, std::function<void()> flows) {
    constexpr float over = 0.3f, lasts = 0.8f;
    auto thing = get<Movable>();
    auto where = thing->spot();
    co_await turnTo(&object(), 80, over).ease(Ease::backOut);
    if (thing->spot() != where) co_return;  // the child has taken it away
    World::soundFrom("water", position());
    flows();
    auto stream = streamFrom(*this, *where);
    float share = level * size * frameLength / lasts;
    while (level > 0) {
        float given = pour(share);
        if (into) into->fill(colour, given);
        co_await nextFrame();
        if (thing->spot() != where) co_return stream->destroy();
    }
    if (!isBottle) co_await turnTo(&object(), 0, over);
}

// ---- Where it is emptied

Routine pourOut(Ref<Movable> thing, Vec2 from, Ref<Vessel> into, std::function<void()> flows) {
    auto place = thing->spot();
    auto vessel = thing->get<Vessel>();
    auto isThere = [&] { return thing && thing->spot() == place; };
    co_await motion::moveLocal(thing, from, 0.25f);
    if (!isThere()) co_return;
    co_await vessel->run(vessel->tip(into, std::move(flows)));
    if (!isThere()) co_return;
    if (!vessel->isBottle) co_return place->pushOut(*thing);
    World::effectAt(objectTemplate("core/effects/puff"), thing->middle());
    thing->destroy();
}

PouringPlace::PouringPlace() {
    takes = "Vessel";
    whenFull = WhenFull::refuses;
}

bool PouringPlace::wants(const Movable& thing) const {
    auto vessel = thing.get<Vessel>();
    return vessel && !vessel->isEmpty() && (!holds || !holds->isFull()) && Spot::wants(thing);
}

void PouringPlace::came(Movable& thing) {
    if (World::instance->isQuiet()) return;
    run(pourOut(&thing, from, holds));
}

void PouringPlace::refused(Movable&) { World::soundFrom("boing-low", position()); }

// ---- Taps

Faucet::Faucet() {
    takes = "Vessel";
    colour = ::colour("sea-light");
}

Colour Faucet::water() const {
    if (source) return source->colour;
    auto tint = object().getAbove<Tint>();
    return tint ? tint->colour : colour;
}

void Faucet::flow(const Ref<Particles>& drops, bool flows) const {
    if (!drops || drops->isPlaying() == flows) return;
    drops->tints = {water()};
    flows ? drops->play() : drops->stop();
}

/// A barrel has to run for that.
void Faucet::came(Movable& thing) {
    if (auto vessel = source ? nullptr : thing.get<Vessel>()) vessel->fill(water(), 0);
}

/// In its place, else on the ground right before that, where its water is seen to run into it.
Ref<Movable> Faucet::below() const {
    constexpr float beside = 0.5f, before = 1.1f;
    if (auto thing = first()) return thing;
    for (auto& vessel : findAll<Vessel>()) {
        auto thing = vessel->get<Movable>();
        if (!thing || thing->spot() || thing->isCarried() || thing->isFalling() || !isFor(*thing)) continue;
        Vec2 way = position() - thing->position();
        if (std::abs(way.x) < beside && way.y > 0 && way.y < before) return thing;
    }
    return nullptr;
}

void Faucet::turn() {
    if (runs && seconds > 0) {
        shutsAt += seconds;
        return;
    }
    shutsAt = gameSeconds() + seconds;
    setRunning(!runs && !(source && source->isEmpty()));
}

void Faucet::setRunning(bool toRun) {
    if (std::exchange(runs, toRun) == toRun) return;
    flow(stream, runs);
    flow(splash, runs && !below());
    runs ? World::loop(sound, object()) : World::endLoop(sound, object());
}

void Faucet::frame() {
    if (!runs) return;
    auto thing = below();
    flow(splash, !thing);
    Colour with = water();
    float amount = (seconds > 0 ? Vessel::full / seconds : 3) * frameLength;  // a bucket for a tap
    if (source) amount = source->pour(amount);
    if (auto vessel = thing ? thing->get<Vessel>() : nullptr) vessel->fill(with, amount);
    if ((source && source->level <= 0) || (seconds > 0 && gameSeconds() >= shutsAt)) setRunning(false);
}
