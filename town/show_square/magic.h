#pragma once
#include "core/world/props.h"
#include "engine/animator.h"

namespace show_square {

/// Swallows up to ten things; a tap brings back the last one. When it is full, it burps.
class MagicHat : public Spot {
public:
    COMPONENT(MagicHat, Spot, rabbit, insertItemSound)
    Ref<Object> rabbit;
    AudioClip insertItemSound = "gulp";
    static constexpr int maxItemsInsideHat = 10;
    MagicHat();
    void released() override;
    void removeItemFromHat();
    void playRabbitAnimation();

protected:
    void came(Movable& thing) override;
    bool isBusy() const override { return trick.isRunning(); }

private:
    Routine swallow(Ref<Movable> thing);
    Routine showRabbit();
    RoutineHandle trick;
};

/// A tap on it brings a rabbit out of the hat.
class MagicWand : public SceneTap {
public:
    COMPONENT(MagicWand, SceneTap, magicHat, magicSound)
    Ref<MagicHat> magicHat;
    AudioClip magicSound = "wand";

protected:
    void answer() override;
};

/// Behind a curtain: who is large gets small, who is small gets large again.
class MagicRoom : public Spot {
public:
    COMPONENT(MagicRoom, Spot, curtain, light, reductionScale, magicalLightSound)
    Ref<Shutter> curtain;
    Ref<Object> light;
    float reductionScale = 0.6f;  ///< of the own size
    AudioClip magicalLightSound = "sparkle";
    MagicRoom() { takes = "Person"; }

protected:
    void came(Movable& person) override;
    void left(Movable&) override;

private:
    Routine resize(Ref<Movable> person);
    RoutineHandle spell;
};

}  // namespace show_square
