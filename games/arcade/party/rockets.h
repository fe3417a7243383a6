#pragma once
#include "core/motion/move_object.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/particles.h"
#include "engine/sprite.h"

/// A rocket on its way up. A touch bursts it.
class Rocket : public Component {
public:
    COMPONENT(Rocket, Component, blastTemplate, blastColour, isSpecial, rocketId, isComputer)
    Ref<Object> blastTemplate;
    Colour blastColour;
    bool isSpecial = false;
    int rocketId = 0;         ///< the side that it rises on
    bool isComputer = false;  ///< not for the child's finger
    Ref<Object> burst;        ///< once there is one

    /// One has burst; a finger has touched one that is not for it.
    static inline Event<Ref<Rocket>> onBlast, onRefused;

    void pressed() override;
    void fireWorkBlast();
    /// The light of it alone.
    void flare();
};

/// Launches rockets of ten kinds: five in warm colours, then five in cool ones. The fifth of each is special.
class RocketLauncher : public Component {
public:
    COMPONENT(RocketLauncher, Component, rocketPictures, trailColours, fireworks, specialBlast, gradient, rocketTemplate,
              rocketBlast, rocketLaunch)
    static constexpr int kinds = 5;
    std::vector<Picture> rocketPictures;
    std::vector<Colour> trailColours;    ///< of their trails and bursts
    std::vector<Ref<Object>> fireworks;  ///< their bursts
    Ref<Object> specialBlast;
    std::vector<Colour> gradient;  ///< the special rocket's trail
    Ref<Object> rocketTemplate;
    std::vector<AudioClip> rocketBlast, rocketLaunch;
    int layerOrder = 1;  ///< later rockets fly in front

    /// 0 for a warm one, 1 for a cool one.
    Ref<Rocket> rocketSpawn(int colours, Vec2 start, Vec2 end);

private:
    void paint(Rocket& rocket, int kind);
};
