#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "world/creature.h"

/// Sits on perches. Tapped, flicked or let go in the air, it flies to another one, and not straight back to its own; on the
/// ground it stays until it is tapped.
class Bird : public Animal {
public:
    COMPONENT(Bird, Animal)
    void flyAway();
    /// To a perch or to grains; they are taken from then on.
    void flyOver(Spot& to);
    /// What it is on its way to.
    Ref<Spot> goal() const { return flyingTo; }
    void started() override;
    void pressed() override;
    void released() override;

protected:
    void tapped() override { flyAway(); }
    bool fits(const Spot& spot) const override;
    void moved() override;
    Routine missing(Vec2 speed) override;

private:
    Ref<Spot> flyingTo;
    Ref<Spot> takenFrom;  ///< its perch, until it has come to rest again
    bool isFlapping = false;
    bool isFlicked = false;  ///< a finger sends it off
};

/// Where a bird sits: a branch, a roof, a lamp.
class Perch : public Spot {
public:
    COMPONENT(Perch, Spot)
    Perch() {
        takes = "Bird";
        whenFull = WhenFull::refuses;
    }
    /// Nobody sits there or is on the way.
    bool isFree() const;
};

/// Lies on the ground and calls the birds that sit near, one at a time, until one has eaten it up. What nobody fetches is gone
/// after a while.
class Grains : public Perch {
public:
    COMPONENT(Grains, Perch, range, meal)
    float range = 14;
    float meal = 2;     ///< seconds that a bird eats
    bool calls = true;  ///< already; until then only a hand brings a bird
    Grains();
    void started() override;

protected:
    void came(Movable&) override;
    void left(Movable&) override;

private:
    Routine call();
    void callNearest();
    Routine feed(Ref<Bird> bird);
    Routine vanish();
    bool isEaten = false;
};

/// A tap pours a heap of grains at each place. It waits until all are gone.
class FoodPacketForBirds : public SceneTap {
public:
    COMPONENT(FoodPacketForBirds, SceneTap, places, grainHeap, grains)
    std::vector<Ref<Object>> places;
    Ref<Object> grainHeap;
    Ref<Particles> grains;  ///< at its opening

protected:
    void answer() override;

private:
    Routine pour();
    RoutineHandle pouring;
    std::vector<Ref<Object>> heaps;
};
