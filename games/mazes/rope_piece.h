#pragma once
#include "core/drag/belonging.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/audio_clip.h"
#include "engine/sprite.h"

/// Where the road has broken in above a hole.
class RoadPit : public Component {
public:
    COMPONENT(RoadPit, Component, wall, surface)
    Ref<Visual> wall, surface;
    /// In the colours of its road.
    void dig(Colour earth, Colour top);
    /// The road closes again.
    void mend();
};

/// A hole in the road, in the form of one or more shapes. They are filled in their order.
class WalkHole : public Component {
public:
    COMPONENT(WalkHole, Component, shapes, hollows, expression)
    std::vector<Picture> shapes;       ///< what fits
    std::vector<Ref<Sprite>> hollows;  ///< where each of them goes
    Ref<Animator> expression;          ///< its face, once it is full; not every hole has one
    size_t filled = 0;                 ///< shapes so far
    Ref<RoadPit> pit;                  ///< above it

    bool needs(const Picture& shape) const;
    /// Pulses where that shape goes.
    void glow();
    void fill();

private:
    Tween glowing;
    Vec2 rest;  ///< its size before
};

/// A piece on a rope. While that holds, it comes along; pulled too far, it tears. A piece that fits nowhere falls, and hangs
/// there again.
class RopePiece : public ThingWithPlace {
public:
    COMPONENT(RopePiece, ThingWithPlace, tearsAt)
    float tearsAt = 15;
    Ref<Rope> rope;
    bool isOffRope = false;  ///< it does not hang on the rope
    bool canTear = false;

    void hangOn(Ref<Rope> to);
    /// Falls out of sight: another offer comes.
    void fallAway();

    void pressed() override;
    void released() override;
    void frame() override;
    Ref<Object> ownPlace() const override;

private:
    bool fits(const WalkHole& hole) const;
    void place(WalkHole& hole);
    void leaveRope();
    void hangAgain();
    void fallBack();
    Tween fall();
};
