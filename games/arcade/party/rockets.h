#pragma once
#include "core/motion/move_object.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/particles.h"
#include "engine/sprite.h"

/// A rocket on its way up. A touch bursts it.
class RocketController : public Component {
public:
    COMPONENT(RocketController, Component, blastPrefab, blastColor, isSpecial, rocketId, isComputer)
    Ref<Object> blastPrefab;
    Colour blastColor;
    bool isSpecial = false;
    int rocketId = 0;         ///< the side that it rises on
    bool isComputer = false;  ///< not for the child's finger
    Ref<Object> burst;        ///< once there is one

    /// One has burst; a finger has touched one that is not for it.
    static inline Event<Ref<RocketController>> onBlast, onRefused;

    void pressed() override;
    void FireWorkBlast();
};

/// Launches rockets of ten kinds: five in warm colours, then five in cool ones. The fifth of each is special.
class RocketLauncher : public Component {
public:
    COMPONENT(RocketLauncher, Component, rocketSprites, trailColors, fireworks, specialBlast, gradient, rocketPrefab, rocketBlast,
              rocketLaunch)
    static constexpr int kinds = 5;
    std::vector<Picture> rocketSprites;
    std::vector<Colour> trailColors;     ///< of their trails and bursts
    std::vector<Ref<Object>> fireworks;  ///< their bursts
    Ref<Object> specialBlast;
    std::vector<Colour> gradient;  ///< the special rocket's trail
    Ref<Object> rocketPrefab;
    std::vector<AudioClip> rocketBlast, rocketLaunch;
    int layerOrder = 1;  ///< later rockets fly in front

    /// 0 for a warm one, 1 for a cool one.
    Ref<RocketController> RocketSpawn(int colours, Vec2 start, Vec2 end);

private:
    void paint(RocketController& rocket, int kind);
};
