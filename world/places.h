#pragma once
#include "world/spot.h"

// What several worlds have places of: to sit on, to look out of, to lie on.

SPOT(Chair, Spot, pose = Pose::sit);
/// A seat in all that drives, flies, sails or turns.
SPOT(Seat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(SwingSeat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(Plate, Spot, takes = "Food");
SPOT(Branch, Spot, refuses = "Person");

/// Behind a door. While it is shut nobody is drawn there, and his pictures take no memory. Whoever is found there says hello, and
/// a tap on him shuts the door again.
class Door : public Spot {
public:
    COMPONENT(Door, Spot)
    Door() { size = 0.7f; }
    float sizeOf(const Movable& thing) const override;  ///< only people and animals get smaller
    bool tapped(Movable&) override;

protected:
    void opened() override;

private:
    void showContent();
    void greet();
};

/// People stand lower than all else, and look out over its sill; the smallest not so low that it hides their mouths.
class Window : public Door {
public:
    COMPONENT(Window, Door)

protected:
    void came(Movable& who) override;
};

/// A stage: whoever stands here sings while the child is near.
class SingingPlace : public Spot {
public:
    COMPONENT(SingingPlace, Spot, songs)
    std::vector<AudioClip> songs;
    SingingPlace() { does = "singing1"; }

protected:
    void came(Movable&) override;
    void left(Movable&) override;

private:
    void sing();
};

/// Whoever comes here jumps, until somebody else comes; thrown back onto it, he jumps on. An animator above it plays `Play` at
/// each landing.
class Trampoline : public Spot {
public:
    COMPONENT(Trampoline, Spot)
    Trampoline() { takes = "Creature"; }
    bool catches(const Movable& who) const override { return last == &who; }

protected:
    void came(Movable&) override;
    void left(Movable&) override;

private:
    Routine jumping();
    Ref<Movable> last;
};

/// Keeps up to ten things out of sight: wells, magic hats, deep pockets. The last that came is the first to come back.
class Well : public Spot {
public:
    COMPONENT(Well, Spot)
    Well();
    /// Throws out the last thing; none if there is nothing.
    Ref<Movable> giveBack();

protected:
    void came(Movable& thing) override;

private:
    Routine swallow(Ref<Movable> thing);
};
