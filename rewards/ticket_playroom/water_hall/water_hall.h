#pragma once
#include "engine/particles.h"
#include "world/props.h"
#include "world/throwable.h"

namespace ticket_playroom {

/// The pool: its surface is a row of springs that pull on each other. What plunges in dents it, a finger does so too, and a wave
/// runs along.
class WavyPool : public Pool {
public:
    COMPONENT(WavyPool, Pool, waves, stiffness, dampening, spread)
    int waves = 14;  ///< between the two ends
    float stiffness = 0.1f, dampening = 0.03f, spread = 0.006f;

    void splashAt(int spring, float speed);
    /// Of the surface there, in the world.
    float surfaceAt(float x) const override;
    Rect area() const;
    /// None of its waves is higher.
    float highest() const;

    void started() override;
    void frame() override;
    void pressed() override;
    void contactBegan(Collider& other) override;
    void contactEnded(Collider& other) override;

private:
    struct Spring {
        float height = 0, speed = 0;
    };
    void push(float from, float to, float speed);
    void letThrough(const Collider& thing);
    float level(int spring) const;
    std::vector<Spring> springs;
};

/// The water of a pool as it is seen, up to its surface.
class WaterPicture : public Visual {
public:
    COMPONENT(WaterPicture, Visual, pool, top, bottom, density, rim, rimWidth, rise)
    Ref<WavyPool> pool;
    Colour top, bottom, rim;
    float density = 1;  ///< less than 1 lets what swims be seen
    float rimWidth = 0.2f;
    float rise = 0;  ///< the far edge lies a little higher than the near one
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
};

/// Swims about between two places. Tapped, or when something plunges in beside it, it darts to one of them.
class PoolFish : public SceneTap {
public:
    COMPONENT(PoolFish, SceneTap, from, to)
    float from = 0, to = 0;

    void dart();
    void started() override;

protected:
    void answer() override;

private:
    void swim(float end, float pace);
    void stroll();
};

/// Lets water or air go at each tap.
class Spout : public TapProp {
public:
    COMPONENT(Spout, TapProp, lets)
    Ref<Particles> lets;

protected:
    void answer() override;
};

/// A tub: it wobbles when something comes in. In one that `swells`, inflatable toys are large, and small again outside.
class ToyTub : public Pool {
public:
    COMPONENT(ToyTub, Pool, swells, tub)
    bool swells = false;
    Ref<Animator> tub;
    void pressed() override;
    void contactBegan(Collider& other) override;
    void contactEnded(Collider& other) override;
    void lateFrame() override;

private:
    std::vector<Ref<Throwable>> guests() const;
};

}  // namespace ticket_playroom
