#pragma once
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/interface/slider.h"
#include "engine/sprite.h"
#include "games/dressup/nail_salon/choices.h"

namespace nail_salon {

/// A ring on a finger. The child can push it along, onto another one, or into the bin.
class Ring : public Component {
public:
    COMPONENT(Ring, Component)
    void pressed() override;
    void dragged() override;
    void released() override;
    float size = 1;

private:
    Vec2 offset;
};

/// Puts rings on the hand. The one touched last can be made larger or smaller.
class RingPalette : public Manager {
public:
    MANAGER(RingPalette, Manager, choices, ringTemplate, ringPictures, sizeSlider, bin, landing, falling)
    OPERATIONS(RingPalette, resizeRing)
    Ref<Choices> choices;
    Ref<Ring> ringTemplate;
    std::vector<Picture> ringPictures;
    Ref<Slider> sizeSlider;
    Ref<Collider> bin;  ///< shown while a ring is held
    AudioClip landing, falling;

    void addRing(int index);
    void resizeRing();
    void choose(const Ref<Ring>& ring);
    void throwAway(const Ref<Ring>& ring);
    /// On the finger that is nearest, or back on its own.
    void settle(const Ref<Ring>& ring);
    void created() override {
        choices->offer(ringPictures, [this](int index) { addRing(index); });
    }

private:
    /// So far below the middle of the nail.
    void slipOn(const Ref<Ring>& ring, const Ref<Object>& finger, float below);
    Ref<Ring> chosen;
};

}  // namespace nail_salon
