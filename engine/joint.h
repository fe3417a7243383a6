#pragma once
#include "engine/body.h"

class b2Body;
class b2Joint;

/// Ties the body on its object to another one for as long as it is switched on and names one. The two pass through each other.
class Joint : public Component {
public:
    using ComponentType = Joint;
    static const TypeInfo& type();
    static std::string_view typeName() { return "Joint"; }
    Ref<Body> to;

    Joint();
    ~Joint() override;
    std::string mistakeInScene() const override;

protected:
    /// Both as they are now.
    virtual b2Joint* tie(b2Body& own, b2Body& other) = 0;
    /// Before each step: what code has changed since.
    virtual void tune(b2Joint&) {}

private:
    friend struct JointStep;
    void untie();
    b2Joint* real = nullptr;
    Ref<Body> tiedTo;
};

/// A pin through both: they swing about it.
class Hinge : public Joint {
public:
    COMPONENT(Hinge, Joint, at)
    Vec2 at;  ///< where the pin is, on its own object

protected:
    b2Joint* tie(b2Body& own, b2Body& other) override;
};

/// Holds a wheel by a spring, and can drive it. The car's body has one for each wheel; a wheel rests where it was at first.
class WheelJoint : public Joint {
public:
    COMPONENT(WheelJoint, Joint, stiffness, damping, travel, motorSpeed, motorTorque)
    float stiffness = 4;    ///< how often the spring would swing in a second
    float damping = 0.7f;   ///< how soon it stops: 0 swings for ever, 1 not at all
    float travel = 0.3f;    ///< how far the wheel gives way, up and down
    float motorSpeed = 0;   ///< degrees a second, against the clock: a car that drives to the right needs less than 0
    float motorTorque = 0;  ///< how strongly the motor keeps that speed; at 0 the wheel rolls freely

protected:
    b2Joint* tie(b2Body& own, b2Body& other) override;
    void tune(b2Joint& joint) override;

private:
    Vec2 rest;  ///< as seen from the car
    Ref<Body> resting;
};
