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

    /// Until nothing is seen any more, for a change of place behind it; then open again, as far as it was.
    Tween close(float seconds);
    Tween open(float seconds);

    void created() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    Vec2 openSize;
};
