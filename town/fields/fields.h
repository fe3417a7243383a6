#pragma once
#include "core/world/bird.h"
#include "core/world/crank.h"
#include "core/world/props.h"
#include "engine/particles.h"
#include "town/town.h"

namespace fields {

/// Carries whatever falls in downstream, and throws it ashore.
class RiverDropPoint : public Spot {
public:
    COMPONENT(RiverDropPoint, Spot, end, movementSpeed, effect)
    float end = 3.6f;            ///< where it comes ashore, as seen from here
    float movementSpeed = 1.3f;  ///< units a second
    Ref<Object> effect;
    RiverDropPoint();

protected:
    void came(Movable& thing) override;

private:
    Routine carry(Ref<Movable> thing);
};

/// The rod: at a tap a fish jumps. Let go, it flies back to where it stood.
class CatchingFish : public Movable {
public:
    COMPONENT(CatchingFish, Movable, sound)
    AudioClip sound = "splash";
    CatchingFish() { missed = Missed::fliesHome; }

protected:
    void tapped() override;
    void arrived(Spot&) override { object().setLocalTurn(35); }  // a hand holds it up
};

/// Whoever sits here gets the rod.
class FishingPole : public Spot {
public:
    COMPONENT(FishingPole, Spot, fishingPole)
    Ref<CatchingFish> fishingPole;
    FishingPole() {
        takes = "Person";
        pose = Pose::sit;
    }

protected:
    void came(Movable& person) override;
    void left(Movable& person) override;
};

/// Takes whole piles: the higher one sinks.
SPOT(DropPointOnPullyWeightMachine, Spot, pile = Pile::stays, whenFull = WhenFull::refuses);

/// What the scarecrow wears. Let go anywhere else, it flies home.
class CrowManDrag : public Movable {
public:
    COMPONENT(CrowManDrag, Movable, worn)
    Vec2 worn;  ///< where it sits on him
    CrowManDrag() { missed = Missed::fliesHome; }
};

/// With two pieces on, the crow comes to admire him.
class CrowMan : public Spot {
public:
    COMPONENT(CrowMan, Spot, crow, crowOnCrowMan)
    Ref<Animator> crow;
    Ref<Object> crowOnCrowMan;
    CrowMan();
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
class WindMillFan : public Crank {
public:
    COMPONENT(WindMillFan, Crank, crowMan, windMillSound)
    Ref<CrowMan> crowMan;
    AudioClip windMillSound = "wind";
    bool isHighSpeedRotation = false;
    void released() override;
    void frame() override;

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
    void MoveFly();
    Vec2 startPos;
};

/// Eats whatever the child brings.
class MoleCityGame : public Gulp {
public:
    COMPONENT(MoleCityGame, Gulp, moleAnimator)
    Ref<Animator> moleAnimator;

protected:
    void swallowed(Movable&) override;
};

/// A chick hatches at a tap.
class CityGameEggClick : public Surprise {
public:
    COMPONENT(CityGameEggClick, Surprise)
    CityGameEggClick() { sound = "egg-crack"; }
};

/// Drops a fruit at each tap.
class TreeTapping : public Giver {
public:
    COMPONENT(TreeTapping, Giver)
    TreeTapping() {
        busy = 1.5f;
        does = "shake";
        sound = "whoosh";
    }
};

}  // namespace fields
