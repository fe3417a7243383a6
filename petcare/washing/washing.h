#pragma once
#include "engine/game.h"

// What pets are washed with, in their bathroom and elsewhere.

/// A patch of foam on the pet. Shampoo gives it a colour, the sponge makes it white, water and the towel take it away.
class Foam : public Component {
public:
    COMPONENT(Foam, Component)
    void lather(const Colour& colour);
    void fadeAway();

private:
    Tween fading;
};

/// The fog on the mirror, which a finger wipes away.
class MirrorFog : public Component {
public:
    COMPONENT(MirrorFog, Component)
    void enabled() override;

private:
    Routine comeAndGo();
};
