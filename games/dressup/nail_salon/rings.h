#pragma once
#include "engine/audio.h"
#include "engine/interface/slider.h"
#include "engine/sprite.h"

namespace nail_salon {

/// A ring on a finger. The child can push it along, or onto another one; beside the hand it is gone.
class Rings : public Component {
public:
    COMPONENT(Rings, Component)
    void pressed() override;
    void dragged() override;
    void released() override;
    float size = 1;

private:
    Vec2 offset;
};

/// Puts rings on the hand. The one touched last can be made larger or smaller.
class RingPallet : public Manager {
public:
    MANAGER(RingPallet, Manager, ringPrefab, ringSprite, scaleSliderOfRing, landing, falling)
    OPERATIONS(RingPallet, RingButtonClick, ScaleChangeOfRing)
    Ref<Rings> ringPrefab;
    std::vector<Picture> ringSprite;
    Ref<Slider> scaleSliderOfRing;
    AudioClip landing, falling;

    void RingButtonClick(int index);
    void ScaleChangeOfRing();
    void SelectRingByTapping(const Ref<Rings>& ring);
    /// On the finger that is nearest, or off.
    void settle(const Ref<Rings>& ring);

private:
    /// So far below the middle of the nail.
    void slipOn(const Ref<Rings>& ring, const Ref<Object>& finger, float below);
    Ref<Rings> changableObject;
};

}  // namespace nail_salon
