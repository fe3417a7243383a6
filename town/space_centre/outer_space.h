#pragma once
#include "core/scene_components/taps.h"
#include "core/world/belt.h"

namespace space_centre {

SPOT(StoneBeltDropPoint, Tray, refuses = "Creature, CitiGameBallon");

/// Stones glide down in it, and whatever else is put there. All of it floats about in outer space.
class SpaceRocksTubeController : public Belt {
public:
    COMPONENT(SpaceRocksTubeController, Belt)
};

/// Shows what the telescope sees.
class TelescopTap : public SceneTap {
public:
    COMPONENT(TelescopTap, SceneTap, outerSpace, tap)
    Ref<Object> outerSpace;
    AudioClip tap = "whoosh";

protected:
    void answer() override;
};

/// The sky behind it all, and an arrow. A tap on them ends the view.
class BackdropTap : public Tappable {
public:
    COMPONENT(BackdropTap, Tappable, outerSpace)
    Ref<Object> outerSpace;

protected:
    void tapped() override { outerSpace->hide(); }
};

/// Something that floats there, and turns over when it is touched.
class SpaceFloater : public Component {
public:
    COMPONENT(SpaceFloater, Component)
    bool isGone = false;
    void pressed() override;
    /// From one place to the next, and all the way back.
    void drift(std::vector<Vec2> places);
    void fallInto(Vec2 hole);
};

/// Swallows what it touches. The child pushes it about.
class BlackHoleController : public Component {
public:
    COMPONENT(BlackHoleController, Component, boundary, reach, collied)
    Ref<Collider> boundary;
    float reach = 1.3f;
    AudioClip collied = "gulp";
    void pressed() override;
    void dragged() override;
    void frame() override;

private:
    Vec2 offset;
};

/// While it is shown, copies of all that is in the tube float about.
class OuterSpaceController : public Component {
public:
    COMPONENT(OuterSpaceController, Component, spaceRocksTubeController, movePositions, floater)
    Ref<SpaceRocksTubeController> spaceRocksTubeController;
    std::vector<Ref<Object>> movePositions;  ///< at least as many as the tube has slots
    Ref<Object> floater;                     ///< an empty one
    void enabled() override;
    void disabled() override;
    std::string mistakeInScene() const override;

private:
    std::vector<Ref<Object>> storeCurrentList;
};

/// Stars go by without an end: the lowest piece of sky joins the others at the top.
class SpaceBgParallax : public Component {
public:
    COMPONENT(SpaceBgParallax, Component, speed, height)
    float speed = 0.4f;
    float height = 10;  ///< of a piece
    void frame() override;
};

}  // namespace space_centre
