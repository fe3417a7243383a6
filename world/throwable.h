#pragma once
#include "world/spot.h"

/// A thing with a body: let go, it flies, bounces and rolls, and lies as it has come to lie. It needs a `Body`, and stands in
/// rooms whose floor and walls are colliders.
class Throwable : public Movable {
public:
    enum class Floats { floats, hovers, sinks };
    COMPONENT(Throwable, Movable, floats)
    Floats floats = Floats::floats;

    /// Out of whatever holds it, at that speed.
    void shoot(Vec2 speed);
    /// In no hand and in no spot: nothing but physics moves it.
    bool isLoose() const { return !isCarried() && !spot(); }
    std::string mistakeInScene() const override;
    void frame() override;

protected:
    Vec2 follow(Vec2 place) const override;
    void moved() override;
    Routine missing(Vec2 speed) override;

private:
    void lieOnItsEdge();
    std::optional<Vec2> shot;
};

/// Water for things with bodies: it brakes them, and each floats, hovers or sinks. Its collider is a trigger as large as the
/// water.
class Pool : public Component {
public:
    COMPONENT(Pool, Component, splash, sound)
    Ref<Object> splash;
    AudioClip sound = "splash";
    /// Of the water there, in the world; waves override it.
    virtual float surfaceAt(float x) const;
    void contactBegan(Collider& other) override;
    void contactStays(Collider& other) override;
    std::string mistakeInScene() const override;
};
