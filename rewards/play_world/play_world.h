#pragma once
#include "rewards/play_world/layout.h"
#include "world/places.h"
#include "world/props.h"
#include "world/world.h"

namespace play_world {

/// The dolls' house.
class PlayWorld : public World {
public:
    MANAGER(PlayWorld, World)
    void started() override;

protected:
    void pack(Json& state) const override { layout().pack(state); }
    void unpack(Json& state) const override { layout().unpack(state); }

private:
    Layout layout() const { return {ObjectFinder::instance().idOf(&object()), recordName}; }
    /// Nothing answers the finger until the view has flown through the house.
    Routine showHouse();
};

/// Pictures hang on it where they are let go. Where they would hang behind something, also a button, they fall down in front of
/// that.
class Wall : public Spot {
public:
    COMPONENT(Wall, Spot)
    Wall();
    bool wants(const Movable& thing) const override;
};

/// Has its own place in a room: no chair, no shelf and nobody's head takes it, but the bin does.
class Furniture : public Movable {
public:
    COMPONENT(Furniture, Movable)

protected:
    bool fits(const Spot& spot) const override;
};

/// Whoever finds a place on a piece of furniture sits there, beside all others. Its box says how wide it is. What is pushed
/// along a table stays there, though a chair stands behind it.
class WideSeat : public Chair {
public:
    COMPONENT(WideSeat, Chair)
    WideSeat() {
        isWide = isBoard = true;
        room = 99;
    }

protected:
    bool isLast(const Movable& thing) const override;
    void came(Movable& thing) override;
    void left(Movable& thing) override;

private:
    /// Friends that share it use all of it; things, and who is alone there, do not hang over its edge.
    void keepOffEdge(Movable& thing);
    void seatLastOne();
};

/// Between the walls of a cupboard: whoever is too large for it gets smaller, and what is let go at the side moves in. Its box
/// says how much room there is.
class CupboardShelf : public Spot {
public:
    COMPONENT(CupboardShelf, Spot)
    CupboardShelf() {
        isWide = isBoard = true;
        room = 99;
    }
    float sizeOf(const Movable& thing) const override;

protected:
    void came(Movable& thing) override;
};

/// Lies flat on the floor, and everybody stands in front of it.
class Carpet : public Furniture {
public:
    COMPONENT(Carpet, Furniture)
    Carpet() { isThrown = false; }

protected:
    Vec2 follow(Vec2 place) const override;
    void moved() override;
};

/// Lamps, paper chains and wind chimes: wherever it is let go, it goes up and hangs there. Its 0 0 is its upper end.
class HangingThing : public Furniture {
public:
    COMPONENT(HangingThing, Furniture)
    HangingThing() { missed = Missed::rises; }

protected:
    void tapped() override;
    Routine missing(Vec2 speed) override;
};

/// Each tap lets night fall over a room, or ends it.
class NightSwitch : public TapProp {
public:
    COMPONENT(NightSwitch, TapProp, night)
    Ref<Animator> night;
    NightSwitch() { way = Way::toggle; }

protected:
    void answer() override;
};

/// The glow of a lamp that stands at the wall: whoever is before it hides it.
class HiddenGlow : public Component {
public:
    COMPONENT(HiddenGlow, Component)
    void frame() override;
};

/// Somebody thinks of a guest as long as his chair is empty. When it is taken, the birthday begins.
class GuestThought : public Component {
public:
    COMPONENT(GuestThought, Component, chair)
    Ref<Spot> chair;
    void started() override { full = object().localScale(); }
    void frame() override;

private:
    Routine celebrate();
    Vec2 full;
    bool isMissed = true;
};

/// Half as large as outside, so only what is large enough to be found again fits in.
class TreeHollow : public Spot {
public:
    COMPONENT(TreeHollow, Spot, tree)
    Ref<Object> tree;
    TreeHollow() { size = 0.5f; }
    bool wants(const Movable& thing) const override;

protected:
    void came(Movable& thing) override;
    void refused(Movable& thing) override;
};

/// Two doors that slide in front of each other: what is behind one can be reached while that one alone is open.
class SlidingDoors : public Component {
public:
    COMPONENT(SlidingDoors, Component, left, right)
    OPERATIONS(SlidingDoors, slid)
    Ref<Shutter> left, right;
    void slid();
};

/// A bucket on a rope: it tips over whoever stands below. He laughs aloud, and cannot stop giggling.
class BucketShower : public Shower {
public:
    COMPONENT(BucketShower, Shower, place)
    Ref<Spot> place;

protected:
    void answer() override;

private:
    void tickle();
};

}  // namespace play_world
