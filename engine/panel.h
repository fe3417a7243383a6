#pragma once
#include "engine/camera.h"
#include "engine/visual.h"

/// Something that takes its place from what the main camera sees, at the end of each frame.
class ViewBound : public Component {
public:
    void enabled() override;
    void disabled() override;
    virtual void follow() = 0;
};

/// Does it at once, when the screen has another shape.
void followView();

/// Hangs on the main camera: all below it stays put on the screen, 10 units high, and yet has places in the world.
class Panel : public ViewBound {
public:
    COMPONENT(Panel, Component, layer, order)
    Layer layer;      ///< of all in it that names none further in front
    int order = 0;    ///< the orders of all in it count from here
    float raise = 0;  ///< it glides up by so much, as long as something covers the lower part of the screen

    /// How far it still has to glide.
    float wayUp() const { return raise - raised; }

    void enabled() override;
    void disabled() override;
    void frame() override;
    void follow() override;

private:
    float raised = 0;
};

/// The object's x counts from an edge of the view, so that it stays in its corner on every screen: `at="left+1 4"`. A friend
/// beside the game leaves it room: `at="left+2..5.4 -4"` stands no closer to the middle than 5.4.
class Anchor : public ViewBound {
public:
    enum class Side { left, right };
    COMPONENT(Anchor, Component, side, nearest, edge, screen)
    Side side = Side::left;
    float nearest = 0;  ///< a narrow screen does not push it closer than this to the middle
    float edge = 0;     ///< how far the edge has moved it so far
    float screen = 0;   ///< half its width, when it did

    void follow() override;
};

/// A layer of scenery that lies further away, or nearer, than the game.
class Drift : public ViewBound {
public:
    COMPONENT(Drift, Component, share, carried)
    float share = 1;  ///< how far it moves when the view moves by 1
    Vec2 carried;     ///< how far the view has taken it along so far

    void follow() override;
};
