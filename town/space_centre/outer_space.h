#pragma once
#include "core/scene_components/taps.h"
#include "world/belt.h"

namespace space_centre {

class TestTube : public Movable {
public:
    COMPONENT(TestTube, Movable)
};
SPOT(Burner, Spot, takes = "TestTube");
SPOT(LabBench, Spot, refuses = "Creature");

/// Takes nothing while it has only just come into sight.
class StoneTray : public Tray {
public:
    COMPONENT(StoneTray, Tray)
    StoneTray() { refuses = "Creature, FloatingBalloon"; }
    void enabled() override { cameAt = gameSeconds(); }
    bool wants(const Movable& thing) const override { return gameSeconds() - cameAt >= 1 && Tray::wants(thing); }

private:
    double cameAt = 0;
};

/// Shows what the telescope sees.
class Telescope : public SceneTap {
public:
    COMPONENT(Telescope, SceneTap, outerSpace)
    Ref<Object> outerSpace;

protected:
    void answer() override;
};

/// The sky behind it all, and an arrow. A tap on them ends the view; a swipe that has missed something does not.
class ViewCloser : public Tappable {
public:
    COMPONENT(ViewCloser, Tappable, outerSpace)
    Ref<Object> outerSpace;

protected:
    void tapped() override;
};

/// A planet that goes by, and bounces at a tap.
class Planet : public Tappable {
public:
    COMPONENT(Planet, Tappable)

protected:
    void tapped() override;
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
class BlackHole : public Component {
public:
    COMPONENT(BlackHole, Component, boundary, reach)
    Ref<Collider> boundary;
    float reach = 1.3f;
    void enabled() override { object().setLocalPosition({}); }  ///< in the middle whenever the view opens
    void pressed() override;
    void dragged() override;
    void frame() override;

private:
    void swallow(const Ref<SpaceFloater>& thing);
    Vec2 offset;
};

/// While it is shown, copies of all that is in the tube float about.
class OuterSpace : public Component {
public:
    COMPONENT(OuterSpace, Component, tube, places, floater)
    Ref<Belt> tube;
    std::vector<Ref<Object>> places;  ///< on a tablet; at least as many as the tube has slots
    Ref<Object> floater;              ///< an empty one
    void enabled() override;
    void disabled() override;
    std::string mistakeInScene() const override;

private:
    /// As far apart as the screen is wide.
    Vec2 placeOf(const Object& position) const;
    std::vector<Ref<Object>> floating;
};

/// Stars go by without an end: the lowest piece of sky joins the others at the top.
class EndlessStars : public Component {
public:
    COMPONENT(EndlessStars, Component, speed, height)
    float speed = 0.4f;
    float height = 10;  ///< of a piece
    void frame() override;
};

}  // namespace space_centre
