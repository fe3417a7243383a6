#pragma once
#include "engine/picture.h"
#include "engine/visual.h"

/// Shows a picture. Its 0 0 lies on the object's place.
class Sprite : public Visual {
public:
    enum class Way { right, left, up, down, round };
    COMPONENT(Sprite, Visual, picture, fill, fillWay, mirrorX, mirrorY, tiles, stretch)
    Picture picture;
    float fill = 1;         ///< how much of it is there, from 0 to 1
    Way fillWay = Way::up;  ///< where it grows to; round begins at the top and goes with the clock
    bool mirrorX = false, mirrorY = false;
    Vec2 tiles;    ///< repeats the picture over an area of this size; 0 shows it once
    Vec2 stretch;  ///< draws it out from its middle by so much; corners and sides stay as they are

    /// As it lies on the object, before that is moved, turned and scaled.
    Rect box() const;
    Rect bounds() const override;
    bool isPaintedAt(Vec2 place) const override;
    void draw(Canvas& canvas) const override;

private:
    void drawStretched(Canvas& canvas, const Affine& place) const;
};
