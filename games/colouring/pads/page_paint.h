#pragma once
#include "core/paint/paint_surface.h"

/// The paint on a page. It can pour itself over a whole part.
class PagePaint : public PaintSurface {
public:
    COMPONENT(PagePaint, PaintSurface)
    /// The brush also covers what is still bare of a part.
    void fillRest(int part);
};
