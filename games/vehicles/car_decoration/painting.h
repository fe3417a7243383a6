#pragma once
#include "core/paint/paint_box.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// The child paints the car with a finger: with colours, glitter or patterns.
class ColoringActivityControllerCarDecoration : public Station {
public:
    MANAGER(ColoringActivityControllerCarDecoration, Station, box)
    Ref<PaintBox> box;
    Ref<PaintSurface> coloringArea;

protected:
    void arrived() override;
    void departing() override;
};

}  // namespace car_decoration
