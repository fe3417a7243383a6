#pragma once
#include "engine/visual.h"

/// For those who build scenes: lines around all colliders that are on, over everything. Bold is what answers a finger.
class TouchOutlines : public Visual {
public:
    COMPONENT(TouchOutlines, Visual)
    /// Shows them, or takes them away again.
    static void toggle();

    Rect bounds() const override;
    void draw(Canvas& canvas) const override;
    /// Tells of whatever is pressed what it is.
    void frame() override;
};
