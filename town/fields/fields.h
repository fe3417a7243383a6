#pragma once
#include "engine/particles.h"
#include "town/town.h"
#include "world/bird.h"
#include "world/crank.h"
#include "world/props.h"

namespace fields {

/// Takes whole piles: the higher one sinks.
SPOT(BalancePan, Spot, pile = Pile::stays, whenFull = WhenFull::refuses);

/// What the scarecrow wears. Let go anywhere else, it flies home.
class ScarecrowClothes : public Movable {
public:
    COMPONENT(ScarecrowClothes, Movable, worn)
    Vec2 worn;  ///< where it sits on him
    ScarecrowClothes() { missed = Missed::fliesHome; }
};

/// With two pieces on, the crow comes to admire him.
class Scarecrow : public Spot {
public:
    COMPONENT(Scarecrow, Spot, crow, arm)
    OPERATIONS(Scarecrow, undress)
    Ref<Animator> crow;
    Ref<Object> arm;
    Scarecrow();
    void started() override;
    bool wants(const Movable& thing) const override { return takes.has(thing.object()); }
    /// The wind takes it all.
    void undress();

protected:
    void came(Movable& piece) override;
    void left(Movable&) override { callCrow(); }

private:
    void callCrow();
    Vec2 crowHome;
    bool isCrowHere = false;
};

/// Comes now and then, and is off as soon as a finger touches it.
class Fly : public SceneTap {
public:
    COMPONENT(Fly, SceneTap, goal, dizzyFly)
    Ref<Object> goal, dizzyFly;
    void started() override;

protected:
    void answer() override;

private:
    void moveFly();
    Vec2 startPlace;
};

/// Eats whatever the child brings.
class Mole : public Gulp {
public:
    COMPONENT(Mole, Gulp, mole)
    Ref<Animator> mole;

protected:
    void swallowed(Movable&) override;
};

/// A chick hatches at a tap.
class ChickEgg : public Surprise {
public:
    COMPONENT(ChickEgg, Surprise)
    ChickEgg() { sound = "egg-crack"; }
};

/// Drops a fruit at each tap, out of another part of its crown.
class FruitTree : public Giver {
public:
    COMPONENT(FruitTree, Giver)
    FruitTree() {
        busy = 1.5f;
        does = "shake";
        sound = "whoosh";
    }
    void released() override;
};

}  // namespace fields
