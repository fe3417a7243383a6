/*
 * Keeps coloured liquid in vessels and moves it between them. A level runs from 0 to 10 and, times
 * size, gives the amount, so that vessels of different size can exchange it through pour() and
 * fill(). A pouring place runs tip() to empty what is put there, and a faucet fills the vessel
 * below it frame by frame, from a source or without end.
 */
#include "core/world/vessel.h"

#include "core/world/world.h"
#include "engine/palette.h"

void Vessel::fill(const Colour& with, float amount) {
    float sum = std::min(10.f, level + amount / size);
    // The old colour counts by its share: level 2 and size 2 with an amount of 4 make a level of
    // 4, half old and half new. An empty sum is left out, as it would divide by 0.
    if (sum > 0) colour = mix(with, colour, level / sum);
    level = sum;
    show();
}

float Vessel::pour(float amount) {
    // No more than there is comes out, and the caller must go on with the returned amount, not the
    // one asked for.
    float given = std::min(level * size, amount);
    level -= given / size;
    show();
    return given;
}

Json Vessel::captureState() const { return {{"colour", colour}, {"level", level}}; }

void Vessel::restoreState(const Json& state) {
    colour = state.at("colour").get<Colour>();
    level = std::clamp(state.at("level").get<float>(), 0.f, 10.f);
    show();
}

void Vessel::show() {
    if (!content) return;
    content->fill = level / 10;
    content->colour = colour;
}

Routine Vessel::tip(Ref<Vessel> into, std::function<void()> flows) {
    constexpr float over = 0.3f, lasts = 0.8f;
    auto thing = get<Movable>();
    auto where = thing->spot();
    co_await turnTo(&object(), 80, over).ease(Ease::backOut);
    // The child can take the vessel at any wait, so its spot is compared again after each one.
    if (thing->spot() != where) co_return;  // the child has taken it away
    flows();
    auto stream = copyAt(objectTemplate("core/world/props/stream"), object().world()(mouth));
    stream->get<Particles>()->tints = {colour};
    stream->setDepth(object().depth() - 0.001f);
    // A fixed part of the whole content for each frame, so a full and a nearly empty vessel both
    // take about 0.8 seconds.
    float share = level * size * frameLength / lasts;
    while (level > 0) {
        float given = pour(share);
        if (into) into->fill(colour, given);
        co_await nextFrame();
        if (thing->spot() != where) co_return stream->destroy();
    }
    // A bottle stays tipped, because the pouring place destroys it afterwards.
    if (!isBottle) co_await turnTo(&object(), 0, over);
}

// ---- Where it is emptied

PouringPlace::PouringPlace() {
    takes = "Vessel";
    whenFull = WhenFull::refuses;
}

bool PouringPlace::wants(const Movable& thing) const {
    auto vessel = thing.get<Vessel>();
    return vessel && vessel->level > 0 && (!holds || holds->level < 10) && Spot::wants(thing);
}

void PouringPlace::came(Movable& thing) {
    if (!World::instance->isQuiet()) run(take(&thing));
}

void PouringPlace::refused(Movable&) { World::soundFrom("boing-low", position()); }

Routine PouringPlace::take(Ref<Movable> thing) {
    auto vessel = thing->get<Vessel>();
    co_await moveLocal(thing, from, 0.25f);
    if (!thing || thing->spot() != this) co_return;
    // The colour is copied before the pouring starts, and poured() gets it once the vessel is
    // tipped.
    co_await run(vessel->tip(holds, [this, colour = vessel->colour] {
        poured(colour);
        onPoured();
    }));
    if (!thing || thing->spot() != this) co_return;
    if (!vessel->isBottle) co_return pushOut(*thing);
    World::effectAt(objectTemplate("core/effects/puff"), thing->middle());
    thing->destroy();
}

// ---- Taps

Faucet::Faucet() {
    takes = "Vessel";
    colour = ::colour("sea-light");
}

void Faucet::turn() {
    // Drops the waiting call from the last turn; otherwise it would turn the tap again after the
    // child had done so.
    stopCalls();
    runs = !runs;
    if (runs && source && source->level <= 0) runs = false;
    if (!runs) {
        stream->stop();
        return World::endLoop(sound, object());
    }
    stream->tints = {source ? source->colour : colour};
    stream->play();
    World::loop(sound, object());
    if (seconds > 0) after(seconds, &Faucet::turn);
}

void Faucet::frame() {
    constexpr float each = 3;  ///< a second
    if (!runs) return;
    Colour with = source ? source->colour : colour;
    float amount = each * frameLength;
    if (source) amount = source->pour(amount);
    auto thing = first();
    if (auto vessel = thing ? thing->get<Vessel>() : nullptr) vessel->fill(with, amount);
    // An empty source shuts the tap by the same way as a tap of the finger, so stream and sound
    // end too.
    if (source && source->level <= 0) turn();
}
