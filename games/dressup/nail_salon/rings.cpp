#include "games/dressup/nail_salon/rings.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/hand_item_selector.h"

namespace nail_salon {

namespace {
constexpr float smallest = 0.7f, largest = 1.5f;
constexpr float highest = 1.2f, usual = 1.75f, lowest = 2.4f;  // below the middle of a nail

/// Rings hang where the nails do, and bend with the fingers.
std::vector<Ref<Object>>& fingers() { return HandItemSelector::instance->places; }
float widthOf(const Object& finger) { return (fingers().size() < 5 ? 1.2f : 1.f) / finger.localScale().x; }
}  // namespace

void Rings::pressed() {
    offset = position() - touchingFinger().position();
    RingPallet::instance->SelectRingByTapping(this);
    Drag::onHeld(this);
}
void Rings::dragged() { setPosition(touchingFinger().position() + offset); }
void Rings::released() { RingPallet::instance->settle(this); }

/// It goes to a finger that has none, if there is one.
void RingPallet::RingButtonClick(int index) {
    auto finger = *std::ranges::min_element(fingers(), {}, [](auto& one) { return one->template allBelow<Rings>().size(); });
    auto ring = copy(ringPrefab, finger);
    ring->get<Sprite>()->picture = ringSprite.at(index);
    slipOn(ring, finger, usual);
    SelectRingByTapping(ring);
}

void RingPallet::slipOn(const Ref<Rings>& ring, const Ref<Object>& finger, float below) {
    auto& thing = ring->object();
    thing.setParent(finger, false);
    thing.setIndex(0);
    thing.setLocalTurn(0);
    thing.setLocalScale(ring->size * widthOf(*finger));
    thing.setLocalPosition({0, -below / finger->localScale().x});
    play(landing, {.overlaps = true});
    Drag::onAccepted(ring);
}

void RingPallet::settle(const Ref<Rings>& ring) {
    constexpr float reach = 1.4f;
    Ref<Object> nearest;
    float aside = reach, below = 0;
    for (auto& finger : fingers()) {
        Vec2 place = finger->world().inverse()(ring->position()) * finger->localScale().x;
        if (std::abs(place.x) > aside || place.y > reach || place.y < -lowest - reach) continue;
        nearest = finger;
        aside = std::abs(place.x);
        below = std::clamp(-place.y, highest, lowest);
    }
    if (nearest) return slipOn(ring, nearest, below);
    play(falling);
    copyAt(objectTemplate("core/effects/pop"), ring->position());
    ring->destroy();
    SelectRingByTapping(nullptr);
}

void RingPallet::SelectRingByTapping(const Ref<Rings>& ring) {
    changableObject = ring;
    scaleSliderOfRing->object().setShown(static_cast<bool>(ring));
    if (ring) scaleSliderOfRing->value = (ring->size - smallest) / (largest - smallest);
}

void RingPallet::ScaleChangeOfRing() {
    if (!changableObject) return;
    changableObject->size = mix(smallest, largest, scaleSliderOfRing->value);
    changableObject->object().setLocalScale(changableObject->size * widthOf(*changableObject->object().parent()));
}

}  // namespace nail_salon
