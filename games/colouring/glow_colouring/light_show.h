#pragma once
#include "games/colouring/glow_colouring/embers.h"
#include "games/colouring/pads/page_show.h"

namespace glow_colouring {

/// The page flies up as a rocket, and what the child has drawn bursts into the night sky and rains down. Then rockets stand ready
/// for the child, each with another surprise in its colours, and at last a giant that takes all of them along.
class LightShow : public PageShow {
public:
    COMPONENT(LightShow, PageShow, night, rocket, giant, embers, friends, places)
    Ref<Object> night;          ///< the land under the sky
    Ref<Object> rocket, giant;  ///< templates
    Ref<Embers> embers;
    std::vector<Ref<Object>> friends;  ///< who watch
    std::vector<Vec2> places;          ///< of the rockets that stand ready

    /// A finger asks for a firework there.
    void letOff(Vec2 to);

protected:
    Routine play() override;
    Routine leave() override;

private:
    Embers::Sparks sparksOf(const Texture& paint);
    Embers::Sparks outlineIn(const Rect& part);
    void showOutline(Vec2 middle, float size, float shining);
    Ref<Object> drawing(const Texture& paint);
    Routine fly(Ref<Object> one, Vec2 to);
    Routine surprise(Ref<Object> one, Vec2 to);
    Routine finale(Ref<Object> one);
    void standReady();
    Ref<Object> stand(Ref<Object> kind, Vec2 place);
    void cheer();

    Colour randomColour() const;

    Embers::Sparks picture;          ///< what the child has drawn, 1 high
    Picture lines;                   ///< those of the page there, as large as the picture
    std::vector<Colour> colours;     ///< of its paint
    std::vector<Ref<Object>> ready;  ///< rockets
    std::vector<RoutineHandle> flights;
    int surprises = 0;
    bool isGiantReady = false;
};

/// Wherever a finger comes down on it, a firework goes up.
class FireworkSky : public Component {
public:
    COMPONENT(FireworkSky, Component, show)
    Ref<LightShow> show;
    void pressed() override;
};

}  // namespace glow_colouring
