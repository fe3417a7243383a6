#pragma once
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/particles.h"
#include "world/grower.h"
#include "world/machine.h"

namespace laundry {

/// Dances while it washes.
class Washer : public Machine {
public:
    COMPONENT(Washer, Machine)
    Washer();
    void toggleDoor();

protected:
    void came(Movable& garment) override;
    void done(Ref<Movable> garment) override;

private:
    Ref<Animator> animator() const { return object().getAbove<Animator>(); }
};

/// A tap opens and shuts the washer, and never reaches the train that passes behind it.
class WasherTap : public SceneTap {
public:
    COMPONENT(WasherTap, SceneTap, washer)
    Ref<Washer> washer;

protected:
    void answer() override;
};

/// Throws back what the washer does not take, so that nothing ends up on what stands behind.
class WasherFront : public Spot {
public:
    COMPONENT(WasherFront, Spot, washer)
    Ref<Washer> washer;
    bool wants(const Movable& thing) const override { return !washer->wants(thing) && Spot::wants(thing); }

protected:
    void came(Movable& thing) override { pushOut(thing); }
};

/// The wind between the mill and the tree. It blows everything off the line and into the tree, from where it falls.
class Wind : public Component {
public:
    COMPONENT(Wind, Component, pegs, branches, line, streaks, leaves)
    OPERATIONS(Wind, blow)
    std::vector<Ref<Spot>> pegs;
    std::vector<Ref<Object>> branches;  ///< no fewer than there are pegs
    Ref<Animator> line;
    Ref<Particles> streaks, leaves;
    void blow();

private:
    void takeOff();
};

}  // namespace laundry
