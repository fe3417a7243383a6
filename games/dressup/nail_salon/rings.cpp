#include "games/dressup/nail_salon/rings.h"

#include "core/button/pull_out.h"
#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

namespace {
constexpr float narrowest = 0.7f, widest = 1.5f;
constexpr float highest = 1.2f, usual = 1.75f, lowest = 2.4f;  // below the middle of a nail

/// Rings hang where the nails do, and bend with the fingers.
std::vector<Ref<Object>>& fingers() { return FreeDesign::instance->places; }
float widthOf(const Object& finger) { return (fingers().size() < 5 ? 1.2f : 1.f) / finger.localScale().x; }
}  // namespace

void Ring::pressed() {
    offset = position() - touchingFinger().position();
    RingPalette::instance->choose(this);
    RingPalette::instance->bin->show();
    Drag::onHeld(this);
}
void Ring::dragged() {
    setPosition(touchingFinger().position() + offset);
    auto& palette = *RingPalette::instance;
    if (palette.bin->holds(position()) || palette.bin->holds(touchingFinger().position())) palette.throwAway(this);
}
void Ring::released() {
    RingPalette::instance->bin->hide();
    if (isLeaving()) return;
    RingPalette::instance->settle(this);
    if (!RingPalette::instance->sizeSlider->object().isActive()) FreeDesign::instance->openPalette(FreeDesign::rings);
}

/// It goes to the finger that it was pulled to, or to one that has none, if there is one.
void RingPalette::addRing(int index) {
    auto finger = *std::ranges::min_element(fingers(), {}, [](auto& one) { return one->template allBelow<Ring>().size(); });
    auto ring = copy(ringTemplate, finger);
    ring->get<Sprite>()->picture = ringPictures.at(index);
    if (PullOut::place) {
        ring->setPosition(*PullOut::place);
        settle(ring);
    } else {
        slipOn(ring, finger, usual);
    }
    choose(ring);
}

void RingPalette::slipOn(const Ref<Ring>& ring, const Ref<Object>& finger, float below) {
    auto& thing = ring->object();
    thing.setParent(finger, false);
    thing.setIndex(static_cast<int>(finger->allBelow<Ring>().size()) - 1);  // the newest lies on top, and all below the nail
    thing.setLocalTurn(0);
    thing.setLocalScale(ring->size * widthOf(*finger));
    thing.setLocalPosition({0, -below / finger->localScale().x});
    play(landing, {.overlaps = true});
    Drag::onAccepted(ring);
}

void RingPalette::settle(const Ref<Ring>& ring) {
    constexpr float reach = 1.4f;
    Ref<Object> nearest = ring->object().parent();
    float aside = reach, below = usual;
    for (auto& finger : fingers()) {
        Vec2 place = finger->world().inverse()(ring->position()) * finger->localScale().x;
        if (std::abs(place.x) > aside || place.y > reach || place.y < -lowest - reach) continue;
        nearest = finger;
        aside = std::abs(place.x);
        below = std::clamp(-place.y, highest, lowest);
    }
    slipOn(ring, nearest, below);
}

void RingPalette::throwAway(const Ref<Ring>& ring) {
    play(falling);
    copyAt(objectTemplate("core/effects/pop"), ring->position());
    ring->destroy();
    bin->hide();
    choose(nullptr);
}

void RingPalette::choose(const Ref<Ring>& ring) {
    chosen = ring;
    sizeSlider->object().setShown(static_cast<bool>(ring));
    if (ring) sizeSlider->value = (ring->size - narrowest) / (widest - narrowest);
}

void RingPalette::resizeRing() {
    if (!chosen) return;
    chosen->size = mix(narrowest, widest, sizeSlider->value);
    chosen->object().setLocalScale(chosen->size * widthOf(*chosen->object().parent()));
}

}  // namespace nail_salon
