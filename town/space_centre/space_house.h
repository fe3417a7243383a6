#pragma once
#include "core/scene_components/taps.h"
#include "world/creature.h"

namespace space_centre {

/// A room without weight. Whoever comes in floats, in a space suit.
class WeightlessRoom : public Spot {
public:
    COMPONENT(WeightlessRoom, Spot, pivot, spaceSuit)
    OPERATIONS(WeightlessRoom, clickOnRightButton, clickOnLeftButton)
    Ref<Object> pivot;      ///< what turns
    Ref<Object> spaceSuit;  ///< helmet and pack; the rest are the person's own clothes in white
    WeightlessRoom();
    void clickOnRightButton() { spin(-1); }
    void clickOnLeftButton() { spin(1); }
    void frame() override;

protected:
    void came(Movable& person) override;
    void left(Movable& person) override;

private:
    void spin(float degrees);
    float turning = 0;  ///< degrees a frame, until somebody else comes
    Ref<Object> worn;
};

/// Sets whoever floats there turning.
class SpinButton : public ItemClick {
public:
    COMPONENT(SpinButton, ItemClick)
    void dragged() override {}  // it keeps the finger, which would push the view along
};

}  // namespace space_centre
