#pragma once
#include "engine/line_drawing.h"
#include "engine/motion.h"

/// A rope that hangs from its first child, which may move, and ends at its last one, its hook. It swings by itself, bends where
/// it is slack, follows what pulls at it as far as it reaches, and shoots its hook to a place and back.
class Rope : public Component {
public:
    COMPONENT(Rope, Component, line, length, reach, swing, period, willTurnHook)
    Ref<LineDrawing> line;
    float length = 3;           ///< how far down it hangs
    float reach = 0;            ///< how far it can be pulled; 0 lets it come along everywhere
    float swing = 2.2f;         ///< degrees to each side
    float period = 3.7f;        ///< seconds to one side, to the other and back
    bool willTurnHook = false;  ///< the hook leans with the rope
    /// The hook follows this, which may be the hook itself; none lets it swing.
    Ref<Object> pulled;

    void enabled() override;
    void frame() override;
    void lateFrame() override;
    Ref<Object> top() const { return object().child(0); }
    Ref<Object> hook() const { return object().children().back(); }

    /// Lets go of what was pulled, or pushes the hook that many degrees to the right: it swings on from where it is, ever less.
    void swingOn(float push = 0);
    /// Straight to a place in the world, where the hook stays until it is called back.
    Tween shootTo(Vec2 place, float seconds);
    /// From wherever it is back to where it hung; then it swings on.
    Tween comeBack(float seconds);
    /// Shot, or on its way back.
    bool isOut() const { return isShot; }
    /// How long it is now, straight from end to end.
    float stretch() const { return distance(top()->localPosition(), hook()->localPosition()); }

private:
    Vec2 rest() const;
    void bend();
    bool isShot = false;
    Tween flight;
    float time = 0;
    float pushed = 0;        ///< degrees that it swings more than by itself, for now
    Vec2 lastTop;            ///< in the world, a frame ago
    Vec2 away, speed;        ///< of the hook from where it would hang
    Vec2 lastMiddle;         ///< between its ends, a frame ago
    Vec2 belly, bellySpeed;  ///< how far its middle is from a straight line
};
