#pragma once
#include <climits>

#include "core/paint/paint_surface.h"

/// The paint on a page. It can go on by itself where fingers have left something bare.
class PagePaint : public PaintSurface {
public:
    COMPONENT(PagePaint, PaintSurface)
    /// The brush also covers what is still bare of a part.
    void fillRest(int part);
    /// All colours in a part run on until they meet, or so many pixels. The part lies in this area, in pixels.
    void runOn(int part, const Rect& area, int farthest = INT_MAX);
    /// In a part, what lies bare between two strokes takes their colour, if it is no wider than this, in pixels.
    void closeGaps(int part, const Rect& area, int widest);

private:
    Pixel thinned(Pixel from) const;
    bool isNeonCore(Pixel one) const;
};
