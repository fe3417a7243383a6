#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "world/grower.h"
#include "world/props.h"
#include "world/reaches.h"

namespace farm {

/// Drinks what rains on it, whoever lets it rain: a cloud, a plane, a sprinkler. Derive from it.
class Plant : public Component {
public:
    COMPONENT(Plant, Component, sip)
    float sip = 1;  ///< seconds from one sip to the next, however much it rains

    /// It rains from that place on, so far to both sides: to be called in each frame.
    static void rainFrom(Vec2 place, float toEachSide);

protected:
    virtual void drink() = 0;
    /// It has had enough, or is busy with something else.
    virtual bool isThirsty() const = 0;

private:
    double thirstyAt = 0;
};

/// Is added to whoever has got something that helps. In a moment he feels better than ever, whatever it tasted like.
class Healing : public Component {
public:
    COMPONENT(Healing, Component, after)
    float after = 1.3f;  ///< seconds; who still has his mouth full swallows first
    void frame() override;
};

/// Is eaten like food, and heals.
class Medicine : public Movable {
public:
    COMPONENT(Medicine, Movable)

protected:
    void arrived(Spot& mouth) override;
};

/// Now and then there is magic in it, and it glitters. Then `grow` lets something sprout at once.
class MagicTwig : public Grower {
public:
    COMPONENT(MagicTwig, Grower, glitter)
    OPERATIONS(MagicTwig, grow)
    Ref<Particles> glitter;
    void grow();
    void started() override;

protected:
    void left(Movable&) override;

private:
    void wake();
    bool isAwake = false;
};

/// A tap on the flower opens it, and a bee comes up. One on the bee sends her off for a round; then it shuts behind her.
class Lotus : public SceneTap {
public:
    COMPONENT(Lotus, SceneTap, bee)
    Ref<TapProp> bee;
    void started() override;

protected:
    void answer() override;

private:
    void sendOff();
};

/// At the start each bird takes a free perch, wherever the scene has put it.
class Flock : public Component {
public:
    COMPONENT(Flock, Component)
    void started() override;
};

/// A light that the key L switches on and off.
class KeyLight : public Component {
public:
    COMPONENT(KeyLight, Component, light)
    Ref<Object> light;
    void started() override { light->hide(); }
    void enabled() override;
    void disabled() override;

private:
    void toggle(char key);
};

/// A tap sends it in front of the sun, and there it rains: until the next tap, or for twenty seconds.
class RainCloud : public SceneTap {
public:
    COMPONENT(RainCloud, SceneTap, sun, rain, storm, lasts)
    Ref<Object> sun;
    Ref<Particles> rain;
    AudioClip storm = "rain";
    float lasts = 20;

    void started() override;
    void frame() override;

protected:
    void answer() override;

private:
    void fly(bool toSun);
    void delight();
    float home = 0, rained = 0, laughsAt = 0;
    bool isOverSun = false, isFlying = false;
};

}  // namespace farm
