#pragma once
#include "engine/animator.h"
#include "engine/particles.h"
#include "world/grower.h"
#include "world/props.h"
#include "world/rail.h"

namespace car_yard {

// ---- Washing

/// Sticks to a car and goes with it, until water reaches it.
class Soap : public Component {
public:
    COMPONENT(Soap, Component)
    void started() override;
    void rinse();

private:
    bool isGoing = false;
};

/// Goes up and down with the finger, and leaves soap on whatever car it passes: on what has the tag `car`.
class CarBrush : public Rail {
public:
    COMPONENT(CarBrush, Rail, soap, reach, hum)
    Ref<Object> soap;
    float reach = 2;  ///< to each side
    AudioClip hum = "rubbing";
    void pressed() override;
    void released() override;

protected:
    void travel(float to) override;

private:
    void soapAt(Vec2 place);
};

/// Held, it sprays to the right. Soap runs off there, and where the hose itself is: most children hold it right onto the car.
class GardenHose : public HoldProp {
public:
    COMPONENT(GardenHose, HoldProp, nozzle, reach)
    Ref<Object> nozzle;
    float reach = 5;
    GardenHose();
    void dragged() override;
};

// ---- Painting

/// Mixes a can of the colour whose button was tapped. It comes out of its head and waits there.
class PaintMachine : public Spot {
public:
    COMPONENT(PaintMachine, Spot, cans)
    OPERATIONS(PaintMachine, mix)
    std::vector<Ref<Object>> cans;
    PaintMachine();
    void mix(int colour);
    std::string mistakeInScene() const override;

protected:
    bool isBusy() const override { return isAtWork; }

private:
    Routine make(Ref<Object> can);
    bool isAtWork = false;
    Litter made{8};
};

// ---- The tractor

/// Something round that fits on the tractor.
class Tyre : public Component {
public:
    COMPONENT(Tyre, Component, joy, sound)
    std::vector<Picture> joy;  ///< what flies about when the tractor gets it
    AudioClip sound = "yay";
};

/// Looks like the tyre that it gets, which makes the tractor proud.
class TractorWheel : public Spot {
public:
    COMPONENT(TractorWheel, Spot, joy)
    Ref<Particles> joy;
    TractorWheel();

protected:
    void came(Movable& tyre) override;
};

// ---- Carts

/// Two of them take each other by the hand where they meet, and go together. A double tap on either lets both go.
class HandCart : public PushCar {
public:
    COMPONENT(HandCart, PushCar, other, gap)
    Ref<HandCart> other;
    float gap = 2.4f;  ///< from one to the other when they hold hands
    HandCart() { speed = 12; }
    bool isCoupled() const { return coupled; }
    void released() override;

protected:
    void travel(float to) override;

private:
    float side() const { return other->position().x > position().x ? 1.f : -1.f; }
    void setCoupled(bool holdsHands);
    void rollAway();
    bool coupled = false;
    double lastTap = -9;
};

}  // namespace car_yard
