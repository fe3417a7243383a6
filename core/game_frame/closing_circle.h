#pragma once
#include "engine/visual.h"

/// The dark screen around a round hole, as large as the object's scale: a game ends by closing it and the next scene begins
/// by opening it.
class ClosingCircle : public Visual {
public:
    COMPONENT(ClosingCircle, Visual)
    /// Until nothing is seen any more, for a change of place behind it; then open again. It closes on what is at its place: on
    /// what the child has made, or on the face that is there, which it follows when somebody dances.
    Tween close(float seconds);
    Tween open(float seconds);
    /// It will close on this one, wherever it has gone by then.
    void closeOn(Ref<Object> who) { inIt = who; }
    /// Its face is so far from the edges of the view that the circle closes whole around it.
    static bool hasRoomFor(const Object& who);

    void lateFrame() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    void surroundView();

    Vec2 openSize;
    Ref<Object> inIt;  ///< whose face it closes on
};
