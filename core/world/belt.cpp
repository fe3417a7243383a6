/*
 * Carries spots along a belt and lets carried things act on what they reach. One clock drives the
 * belt: each slot's place in the round follows from it, and a slot is hidden during the gap, when
 * its content can be changed unseen. Vessels hold a level from 0 to 10 and a mixed colour.
 */
#include "core/world/belt.h"

#include "engine/collider.h"

/// It never rides empty; what was put there at the last visit is back before that.
void Tray::started() {
    Spot::started();
    after(0.1f, [this] { grow(); });
}

// Slots are spread evenly over the round. With 8 seconds seen, a gap of 4 and four slots, slot 1
// is 3 seconds ahead: at time 10 it stands at 13 - 12 = 1.
float Belt::roundOf(size_t slot) const {
    float round = seconds + gap, share = static_cast<float>(slot) / static_cast<float>(slots.size());
    float at = std::fmod(time + round * share, round);
    // Time below zero, as a negative `pace` gives, leaves a negative remainder: -2 becomes 10 in a
    // round of 12.
    return at < 0 ? at + round : at;
}

void Belt::started() {
    // Sets the starting visibility, so the first frame doesn't take it for a change.
    for (size_t i = 0; i < slots.size(); i++) slots[i]->object().setShown(roundOf(i) <= seconds);
}

void Belt::began(Spot& slot) {
    if (auto tray = slot.get<Tray>()) tray->grow();
}

void Belt::frame() {
    time += frameSeconds() * pace;
    for (size_t i = 0; i < slots.size(); i++) {
        auto& slot = *slots[i];
        float at = roundOf(i);
        bool isSeen = at <= seconds, wasSeen = slot.object().isShown();
        // `ended` runs while the slot is still shown at its old place, `began` once it is shown at
        // the new one.
        if (wasSeen && !isSeen) ended(slot);
        slot.setPosition(object().world()(mix(from, to, std::min(1.f, at / seconds))));
        slot.object().setShown(isSeen);
        if (!wasSeen && isSeen) began(slot);
    }
}

void Reaches::dragged() {
    auto self = get<Movable>();
    if (!self || !self->isCarried()) return;
    Vec2 tip = nozzle ? nozzle->position() : self->middle();
    // Collected first, because a touch may destroy things; the references that have gone empty are
    // then skipped.
    std::vector<Ref<Object>> near;
    for (auto& collider : collidersInCircle(tip, length))
        if (&collider->object() != &object()) near.push_back(&collider->object());
    for (auto& thing : near)
        if (thing) touches(*thing);
}

void Vessel::fill(const Colour& with, float amount) {
    float sum = std::min(10.f, level + amount);
    // Colours mix by quantity: 2 in the vessel and 6 added leave a quarter of the old colour. A
    // full vessel keeps its own.
    if (sum > 0) colour = mix(with, colour, level / sum);
    level = sum;
    show();
}

float Vessel::pour(float amount) {
    float given = std::min(level, amount);
    level -= given;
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
