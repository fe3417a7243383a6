#pragma once
#include "core/scene_components/taps.h"

namespace space_centre {

/// A game without an end on a large screen: stones fall down two lanes, and a rocket meets them or not.
class MeteoriteGame : public Component {
public:
    COMPONENT(MeteoriteGame, Component, meteorites, rocket, particleEffect, lane, top, endPosition)
    OPERATIONS(MeteoriteGame, moveRocketLeft, moveRocketRight)
    std::vector<Ref<Object>> meteorites;  ///< no more than these fall at once
    Ref<Object> rocket, particleEffect;
    float lane = 0.8f;  ///< from the middle
    float top = 2, endPosition = -2;

    void started() override;
    void frame() override;
    void moveRocketLeft() { steer(-lane); }
    void moveRocketRight() { steer(lane); }

private:
    void steer(float x);
    std::vector<float> falling;  ///< seconds of each; below 0 it waits
    float currentSpawnTime = 0;
};

/// One of the two buttons; that of the rocket's lane shines and rests.
class LaneButton : public SceneTap {
public:
    COMPONENT(LaneButton, SceneTap, other, lit, isOnAtStart, onTap)
    Ref<LaneButton> other;
    Ref<Object> lit;
    bool isOnAtStart = false;
    Action onTap;
    void started() override { lit->setShown(isOnAtStart); }

protected:
    void answer() override;
};

}  // namespace space_centre
