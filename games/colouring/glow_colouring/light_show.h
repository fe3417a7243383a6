#pragma once
#include "engine/sprite.h"
#include "games/colouring/pads/page_show.h"

namespace glow_colouring {

/// The page flies up as a rocket and bursts into sparks, which become the drawing in the night sky. A finger lets off more
/// fireworks in the colours of the page.
class LightShow : public PageShow {
public:
    COMPONENT(LightShow, PageShow, night, rocket, friends, place)
    Ref<Object> night;                 ///< the land under the sky
    Ref<Object> rocket;                ///< a template
    std::vector<Ref<Object>> friends;  ///< who watch
    Vec2 place;                        ///< of the drawing in the sky

    void letOff(Vec2 to);

protected:
    Routine play() override;
    Routine leave() override;

private:
    struct Spark {
        Vec2 place;
        Colour colour;
    };
    std::vector<Spark> sparksOf(const Texture& paint) const;
    Ref<Object> drawing(const Texture& paint);
    Routine fly(Vec2 from, Vec2 to);
    Routine burstInto(Ref<Object> drawing);
    /// A rocket goes there, and from there the child's drawing spreads over the whole sky: as a giant, as a wheel, or as rain.
    Routine burstIntoOthers(Vec2 to);
    Ref<Object> likeness(Ref<Object> parent, float size) const;
    Routine putOut(Ref<Object> old);
    void cheer();
    std::vector<Spark> sparks;
    Ref<Object> lights;  ///< that are there beside the drawing itself
    int rockets = 0;
    bool isInSky = false;  ///< the drawing
};

/// Wherever a finger comes down on it, a firework goes up.
class FireworkSky : public Component {
public:
    COMPONENT(FireworkSky, Component, show)
    Ref<LightShow> show;
    void pressed() override;
};

}  // namespace glow_colouring
