#pragma once
#include "core/world/bird.h"
#include "core/world/crank.h"
#include "core/world/props.h"
#include "engine/particles.h"
#include "town/town.h"

namespace fields {

/// Carries whatever falls in downstream, and throws it ashore.
class River : public Spot {
public:
    COMPONENT(River, Spot, end, movementSpeed, effect)
    float end = 3.6f;            ///< where it comes ashore, as seen from here
    float movementSpeed = 1.3f;  ///< units a second
    Ref<Object> effect;
    River();

protected:
    void came(Movable& thing) override;

private:
    Routine carry(Ref<Movable> thing);
};

/// The rod: at a tap a fish jumps. Let go, it flies back to where it stood.
class FishingRod : public Movable {
public:
    COMPONENT(FishingRod, Movable, sound)
    AudioClip sound = "splash";
    FishingRod() { missed = Missed::fliesHome; }

protected:
    void tapped() override;
    void arrived(Spot&) override { object().setLocalTurn(35); }  // a hand holds it up
};

/// Whoever sits here gets the rod.
class FishingSeat : public Spot {
public:
    COMPONENT(FishingSeat, Spot, fishingPole)
    Ref<FishingRod> fishingPole;
    FishingSeat() {
        takes = "Person";
        pose = Pose::sit;
    }

protected:
    void came(Movable& person) override;
    void left(Movable& person) override;
};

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
    COMPONENT(Scarecrow, Spot, crow, crowOnScarecrow)
    Ref<Animator> crow;
    Ref<Object> crowOnScarecrow;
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
    Vec2 crowDefaultPos;
    bool isCrowHere = false;
};

/// Turns slowly by itself and with the finger. A tap makes a wind.
class WindmillSails : public Crank {
public:
    COMPONENT(WindmillSails, Crank, scarecrow, windMillSound)
    Ref<Scarecrow> scarecrow;
    AudioClip windMillSound = "wind";
    bool isHighSpeedRotation = false;
    void frame() override;

protected:
    void tapped() override { setFast(!isHighSpeedRotation); }

private:
    void setFast(bool isFast);
};

/// A tap pours a heap of grains at each place. It waits until all are gone.
class FoodPacketForBirds : public SceneTap {
public:
    COMPONENT(FoodPacketForBirds, SceneTap, foodDropPos, foodGrain, grains)
    std::vector<Ref<Object>> foodDropPos;
    Ref<Object> foodGrain;
    Ref<Particles> grains;  ///< at its opening

protected:
    void answer() override;

private:
    Routine pour();
    RoutineHandle pouring;
    std::vector<Ref<Object>> heaps;
};

/// Comes now and then, and is off at a tap.
class Fly : public SceneTap {
public:
    COMPONENT(Fly, SceneTap, pos, deadFly)
    Ref<Object> pos, deadFly;
    void started() override;

protected:
    void answer() override;

private:
    void moveFly();
    Vec2 startPos;
};

/// Eats whatever the child brings.
class Mole : public Gulp {
public:
    COMPONENT(Mole, Gulp, moleAnimator)
    Ref<Animator> moleAnimator;

protected:
    void swallowed(Movable&) override;
};

/// A chick hatches at a tap.
class ChickEgg : public Surprise {
public:
    COMPONENT(ChickEgg, Surprise)
    ChickEgg() { sound = "egg-crack"; }
};

/// Drops a fruit at each tap.
class FruitTree : public Giver {
public:
    COMPONENT(FruitTree, Giver)
    FruitTree() {
        busy = 1.5f;
        does = "shake";
        sound = "whoosh";
    }
};

}  // namespace fields
