#pragma once
#include "engine/game.h"

// What pets are washed with, in their bathroom and elsewhere.

/// A patch of something on a pet, hidden until it comes there.
class Stain : public Component {
public:
    COMPONENT(Stain, Component)
    void comeOn(const Colour& colour = {});
    /// Fades by itself so many seconds after the last time.
    void comeFor(float seconds, const Colour& colour = {});
    void fadeAway(float seconds = 1);
    /// As long as nothing takes it away.
    bool isThere() const { return isOn; }
    void created() override;

private:
    Tween fading;
    bool isOn = false;
};

/// Shampoo gives it a colour, the sponge makes it white, water and the towel take it away.
class Foam : public Stain {
public:
    COMPONENT(Foam, Stain)
};

class Mud : public Stain {
public:
    COMPONENT(Mud, Stain)
};

/// The fog on the mirror, which a finger wipes away.
class MirrorFog : public Component {
public:
    COMPONENT(MirrorFog, Component)
    void enabled() override;
    void dragged() override {}  // it keeps the finger, which would push the view along

private:
    Routine comeAndGo();
};
