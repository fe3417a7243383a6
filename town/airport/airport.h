#pragma once
#include "world/belt.h"
#include "world/creature.h"
#include "world/flying_craft.h"
#include "world/grower.h"
#include "world/rail.h"
#include "world/x_ray.h"

namespace airport {

// ---- Luggage

/// As soon as somebody takes what lies on it, something else does.
class LuggageTray : public Tray {
public:
    COMPONENT(LuggageTray, Tray)
    LuggageTray() {
        refuses = "FloatingBalloon";
        size = 0.8f;
    }

protected:
    void left(Movable&) override { after(0, &LuggageTray::grow); }
};

/// Things ride round and round; whoever lives here is put off at the end.
class LuggageBelt : public Belt {
public:
    COMPONENT(LuggageBelt, Belt)

protected:
    void ended(Spot& tray) override;
};

/// A screen in front of the belt, which looks through what passes behind it.
class LuggageXRay : public XRay {
public:
    COMPONENT(LuggageXRay, XRay, trays, reach)
    std::vector<Ref<Spot>> trays;
    float reach = 2;  ///< how far from its middle it begins to look

    void started() override;
    void frame() override;

private:
    struct Look {
        Ref<Movable> of;
        size_t load = 0;  ///< what it carried then
        Ref<Object> seen;
    };
    void show(Look& look, Ref<Movable> thing);
    std::vector<Look> looks;
};

// ---- The way up to the tower

SPOT(EscalatorStep, Spot, refuses = "FloatingBalloon");

/// Its steps carry up or down whatever stands on them, and give it away at the end.
class Escalator : public Belt {
public:
    COMPONENT(Escalator, Belt)
    Event<Ref<Movable>> onArrived;

    bool goesUp() const { return pace > 0; }
    bool isFast() const { return std::abs(pace) > 1; }
    void turnRound() { pace = -pace; }
    void changePace() { pace *= isFast() ? 0.5f : 2; }

protected:
    void ended(Spot& step) override;
};

/// Two levers steer the escalator. The first who comes up takes the seat; all others are pushed off.
class EscalatorControls : public Component {
public:
    COMPONENT(EscalatorControls, Component, escalator, seat, directionLever, speedLever, arrow, slow, fast)
    OPERATIONS(EscalatorControls, turnRound, changePace)
    Ref<Escalator> escalator;
    Ref<Spot> seat;
    Ref<Object> directionLever, speedLever;
    Ref<Object> arrow, slow, fast;  ///< what the levers say

    void started() override;
    void turnRound();
    void changePace();

private:
    void reachedTop(Ref<Movable> rider);
    void turnLever(Ref<Object> lever, bool isUp);
    Ref<Movable> coming;  ///< is on the way to the seat, or was the last
};

// ---- What flies

/// Comes down on its pad from above.
class Helicopter : public FlyingCraft {
public:
    COMPONENT(Helicopter, FlyingCraft)

protected:
    Routine missing(Vec2 speed) override;
};

/// The red plane rolls along the runway under the finger. Let go, it takes off, crosses the sky far away and lands again.
class Plane : public Rail {
public:
    COMPONENT(Plane, Rail, seats, outPlace, airportPlace)
    std::vector<Ref<Spot>> seats;
    Vec2 outPlace, airportPlace;  ///< where it turns round and comes back, as seen from where it is parked

    void started() override;
    void released() override;
    void takeOff();
    bool isFlying() const { return flight.isRunning(); }

private:
    Routine fly();
    void setReady(bool isReady);
    RoutineHandle flight;
    Vec2 startPlace, size;
    float depth = 0;
};

}  // namespace airport
