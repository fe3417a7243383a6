#pragma once
#include "core/motion/move_object.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/particles.h"
#include "engine/sprite.h"

/// A rocket on its way up. A touch bursts it.
class Rocket : public Component {
public:
    COMPONENT(Rocket, Component)
    Ref<Object> burstTemplate;
    Colour colour;
    bool isSpecial = false;
    int side = 0;              ///< the side that it rises on
    bool isComputers = false;  ///< not for the child's finger
    Ref<Object> burst;         ///< once there is one

    static inline Event<Ref<Rocket>> onBurst;

    void pressed() override;
    void explode();
    /// The light of it alone.
    void flare();
};

/// Launches rockets of ten kinds: five in warm colours, then five in cool ones. The fifth of each is special.
class RocketLauncher : public Component {
public:
    COMPONENT(RocketLauncher, Component, rocketPictures, trailColours, fireworks, specialBurst, gradient, rocketTemplate,
              burstSounds, launchSounds)
    static constexpr int kinds = 5;
    std::vector<Picture> rocketPictures;
    std::vector<Colour> trailColours;    ///< of their trails and bursts
    std::vector<Ref<Object>> fireworks;  ///< their bursts
    Ref<Object> specialBurst;
    std::vector<Colour> gradient;  ///< the special rocket's trail
    Ref<Object> rocketTemplate;
    std::vector<AudioClip> burstSounds, launchSounds;
    int order = 1;  ///< of the next one, which flies in front of the others

    /// 0 for a warm one, 1 for a cool one.
    Ref<Rocket> launch(int colours, Vec2 start, Vec2 end);

private:
    void paint(Rocket& rocket, int kind);
};
