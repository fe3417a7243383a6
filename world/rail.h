#pragma once
#include "engine/audio.h"
#include "engine/object.h"
#include "engine/particles.h"

/// Moves along a line under the finger: carts, trains, drawers, walking animals.
class Rail : public Component {
public:
    COMPONENT(Rail, Component, points, isRound, returns, speed, soundOnTap)
    std::vector<Vec2> points;  ///< the way, as seen from where the scene has put it; two for a straight one
    bool isRound = false;
    bool returns = false;  ///< goes back to its start when it is let go
    float speed = 30;      ///< at the most
    AudioClip soundOnTap;  ///< what only hangs there swings to it

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// The finger that holds it has just moved it: it is not at its end.
    bool follows() const { return isFollowing; }
    /// How far along the way it is.
    float travelled() const { return at; }
    float length() const;
    Vec2 placeAt(float along) const;

protected:
    /// Everything that moves it comes through here.
    virtual void travel(float to);
    /// How far along the way, at most so far from where it is: so it follows the way and never cuts across.
    float nearestTo(Vec2 place, float most = 1e9f) const;
    bool isHeld = false;
    Vec2 grip;  ///< from the finger that holds it to its own place

private:
    bool isFollowing = false;
    std::vector<Vec2> way;
    float at = 0;
};

/// A car on the street: it follows the finger sideways, rolls on after a push, and its wheels turn. Seats below it are spots.
class PushCar : public Rail {
public:
    COMPONENT(PushCar, Rail, wheels, radius, starting, sound, horn, steam, dirt)
    std::vector<Ref<Object>> wheels;
    float radius = 0.5f;
    AudioClip starting;  ///< for a second, before its `sound`
    AudioClip sound = "cart";
    AudioClip horn;        ///< at a tap
    Ref<Particles> steam;  ///< comes as long as it moves, and at a tap
    Ref<Particles> dirt;   ///< flies from its wheels while it is held

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;

protected:
    void travel(float to) override;

private:
    void blow();
    float rolling = 0;  ///< so fast, by itself
    float step = 0;     ///< its way in a frame under the finger, on average of the last ones
    int blows = 0;      ///< for so many frames
};

/// An animal that walks along its way where the finger leads it, looks that way, and goes on for a little. It needs a figure.
class WalkingAnimal : public PushCar {
public:
    COMPONENT(WalkingAnimal, PushCar, voice)
    AudioClip voice;  ///< when it is touched
    WalkingAnimal() { sound = {}; }
    void pressed() override;
    void released() override;
    void frame() override;

protected:
    void travel(float to) override;

private:
    static constexpr int atRest = 8;  ///< so many frames after its last step
    int sinceStep = 0;
    float reached = 0;  ///< the farthest that it came the way it looks
};
