#pragma once
#include "engine/animator.h"
#include "world/places.h"
#include "world/props.h"

namespace show_square {

/// A tap brings back the last thing that it has swallowed.
class MagicHat : public Well {
public:
    COMPONENT(MagicHat, Well, rabbit)
    Ref<Object> rabbit;
    void released() override;
    void callRabbit();

protected:
    bool isBusy() const override { return trick.isRunning(); }

private:
    Routine showRabbit();
    RoutineHandle trick;
};

/// A tap on it brings a rabbit out of the hat.
class MagicWand : public SceneTap {
public:
    COMPONENT(MagicWand, SceneTap, magicHat)
    Ref<MagicHat> magicHat;

protected:
    void answer() override;
};

/// Behind a curtain: who is large gets small, who is small gets large again.
class MagicRoom : public Spot {
public:
    COMPONENT(MagicRoom, Spot, curtain, light)
    Ref<Shutter> curtain;
    Ref<Object> light;
    MagicRoom() { takes = "Person"; }

protected:
    void came(Movable& person) override;
    void left(Movable&) override;

private:
    Routine resize(Ref<Movable> person);
    RoutineHandle spell;
};

}  // namespace show_square
