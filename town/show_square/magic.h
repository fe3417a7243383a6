#pragma once
#include "core/world/props.h"
#include "engine/animator.h"

namespace show_square {

/// Swallows up to ten things; a tap brings back the last one. When it is full, it burps.
class MagicHatController : public Spot {
public:
    COMPONENT(MagicHatController, Spot, rabbit, insertItemSound)
    Ref<Object> rabbit;
    AudioClip insertItemSound = "gulp";
    static constexpr int maxItemsInsideHat = 10;
    MagicHatController();
    void released() override;
    void RemoveItemFromHat();
    void PlayRabbitAnimation();

protected:
    void came(Movable& thing) override;
    bool isBusy() const override { return trick.isRunning(); }

private:
    Routine swallow(Ref<Movable> thing);
    Routine showRabbit();
    RoutineHandle trick;
};

/// A tap on it brings a rabbit out of the hat.
class MagicWandController : public SceneTap {
public:
    COMPONENT(MagicWandController, SceneTap, magicHat, magicSound)
    Ref<MagicHatController> magicHat;
    AudioClip magicSound = "wand";

protected:
    void answer() override;
};

/// Behind a curtain: who is large gets small, who is small gets large again.
class DropOnMagicRoom : public Spot {
public:
    COMPONENT(DropOnMagicRoom, Spot, curtain, light, reductionScale, MagicalLightSound)
    Ref<Shutter> curtain;
    Ref<Object> light;
    float reductionScale = 0.6f;  ///< of the own size
    AudioClip MagicalLightSound = "sparkle";
    DropOnMagicRoom() { takes = "Person"; }

protected:
    void came(Movable& person) override;
    void left(Movable&) override;

private:
    Routine resize(Ref<Movable> person);
    RoutineHandle spell;
};
using ResizableCurtain = Shutter;

}  // namespace show_square
