#pragma once
#include "engine/animator.h"
#include "engine/sprite.h"
#include "farm/planting.h"
#include "world/belt.h"
#include "world/props.h"
#include "world/vessel.h"

namespace fields {

/// Takes the shovel, digs, and throws it out again. The soil gets looser twice, and each time somebody looks out of it.
class DiggingPlace : public Spot {
public:
    COMPONENT(DiggingPlace, Spot, soil, looser)
    Ref<Sprite> soil;
    std::vector<Picture> looser;
    DiggingPlace() { takes = "shovel"; }

protected:
    void came(Movable& shovel) override;

private:
    Routine dig(Ref<Movable> shovel);
    size_t digs = 0;
};

/// Spouts upwards as long as it is held, and waters what lies below the top of its fountain.
class Sprinkler : public HoldProp {
public:
    COMPONENT(Sprinkler, HoldProp)
    Sprinkler();
    static constexpr float height = 5;
    void pressed() override;
    void dragged() override;
};

// ---- The watering plane

/// Waits above its clouds until it is called, then waters what lies below it, and flies home with an empty tank. The child can
/// pull it along, also from where it waits.
class WateringPlane : public Component {
public:
    COMPONENT(WateringPlane, Component, tank, shower, goal, motor, water, onHome)
    Ref<Vessel> tank;
    Ref<Particles> shower;
    Vec2 goal;  ///< where it arrives, as seen from where it waits
    AudioClip motor = "motor", water = "water";
    Action onHome;

    /// Whatever it was doing ends.
    void summon();
    bool isHome() const { return !isFlying && position() == home; }
    /// It is not on its way, and has water.
    bool canCome() const { return !isFlying && tank->level > 0; }
    void started() override;
    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Routine visit();
    Routine leaveIn(float seconds);
    /// In a bow to that side: 1 is right, -1 left.
    Routine fly(Vec2 to, float side);
    void rain(bool rains);
    RoutineHandle job;
    Vec2 home;
    float grip = 0;
    bool isFlying = false, isHeld = false, isRaining = false;
};

/// Calls the plane, and hops into its hole until that is home again.
class PlanePhone : public SceneTap {
public:
    COMPONENT(PlanePhone, SceneTap, plane, phone, hole)
    OPERATIONS(PlanePhone, comeBack)
    Ref<WateringPlane> plane;
    Ref<Object> phone, hole;
    void comeBack();

protected:
    void answer() override;

private:
    Routine call();
    Routine riseAgain();
    bool isCalling = false;
};

// ---- The cob that eats

/// Makes a sack of fertiliser of all food. What it has in it waits in `inside` until a belt takes it out.
class CobMouth : public Gulp {
public:
    COMPONENT(CobMouth, Gulp, inside, makes, face)
    Ref<Spot> inside;
    std::vector<Ref<Object>> makes;
    Ref<Animator> face;
    /// Also what nobody else eats as it is.
    bool wants(const Movable& food) const override { return Spot::wants(food); }
    std::string mistakeInScene() const override;
    void frame() override;

protected:
    void swallowed(Movable& food) override;

private:
    void make();
    bool isGaping = false;
    Litter made{6};
};

SPOT(BeltPlace, Spot, takes = "Food, Fertiliser");

/// Runs to the cob or away from it.
class CobBelt : public Belt {
public:
    COMPONENT(CobBelt, Belt, cob, leadsIn)
    Ref<CobMouth> cob;
    bool leadsIn = false;  ///< forwards

protected:
    void began(Spot& place) override;
    void ended(Spot& place) override;

private:
    bool runsToCob() const { return leadsIn == (pace > 0); }
};

/// Takes the harvest along to where another belt begins.
class HarvestBelt : public Belt {
public:
    COMPONENT(HarvestBelt, Belt, next)
    Ref<CobBelt> next;  ///< runs as that does
    void frame() override;

protected:
    void ended(Spot& place) override;
};

/// A knob for how fast the belts run, and two buttons for where to. The dark one is pressed, and changes nothing.
class BeltControls : public Component {
public:
    COMPONENT(BeltControls, Component, belts, paces, wheels, knob, forwards, backwards)
    OPERATIONS(BeltControls, runFaster, setReversed)
    std::vector<Ref<CobBelt>> belts;
    std::vector<float> paces;
    Ref<Animator> wheels;
    Ref<Object> knob;
    Ref<Sprite> forwards, backwards;
    void runFaster();
    void setReversed(bool isNow);
    void started() override { apply(); }

private:
    void apply();
    size_t step = 0;
    bool isReversed = false;
};

}  // namespace fields
