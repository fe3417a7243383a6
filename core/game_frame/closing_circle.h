#pragma once
#include "engine/picture.h"
#include "engine/visual.h"

/// The dark screen around a round hole, as large as the object's scale: a game ends by closing it and the next scene begins
/// by opening it.
class ClosingCircle : public Visual {
public:
    COMPONENT(ClosingCircle, Visual, dark, rims)
    Colour dark;
    std::vector<Colour> rims;  ///< the coloured rings at its edge, from the hole outwards

    /// Until nothing is seen any more, for a change of place behind it; then open again. It closes on what is at its place, so
    /// put it on a face first, or on what the child has made.
    Tween close(float seconds);
    Tween open(float seconds);

    void created() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    Vec2 openSize;
};

/// Makes a circle so large that it begins outside of what is seen, wherever in it that it closes.
void surroundView(const Ref<Object>& circle);
