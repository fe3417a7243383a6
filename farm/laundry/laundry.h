#pragma once
#include "core/scene_components/taps.h"
#include "core/world/grower.h"
#include "core/world/machine.h"
#include "engine/animator.h"
#include "engine/particles.h"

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

/// Throws back what the washer does not take, so that nothing ends up on what stands behind. For clothes it opens.
class WasherFront : public Spot {
public:
    COMPONENT(WasherFront, Spot, washer)
    Ref<Washer> washer;
    bool wants(const Movable& thing) const override { return !washer->wants(thing) && Spot::wants(thing); }
    bool keepsMade() const override { return false; }

protected:
    void came(Movable& thing) override;
};

/// A tap shakes a fruit out of it, and all that the wind has hung there.
class WindTree : public Giver {
public:
    COMPONENT(WindTree, Giver, branches)
    std::vector<Ref<Spot>> branches;

protected:
    void gave(Movable& fruit) override;
};

/// The wind between the mill and the tree. It takes everything off the line, and hangs it into the tree.
class Wind : public Component {
public:
    COMPONENT(Wind, Component, pegs, tree, line, streaks, leaves)
    OPERATIONS(Wind, blow)
    std::vector<Ref<Spot>> pegs;
    Ref<WindTree> tree;
    Ref<Animator> line;
    Ref<Particles> streaks, leaves;
    void blow();

private:
    void takeOff();
};

}  // namespace laundry
