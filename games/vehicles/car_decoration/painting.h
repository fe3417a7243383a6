#pragma once
#include "core/paint/paint_box.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// The child paints the car with a finger: with colours, glitter or patterns.
class PaintStation : public Station {
public:
    MANAGER(PaintStation, Station, box)
    Ref<PaintBox> box;
    Ref<PaintSurface> colouringArea;

protected:
    void arrived() override;
    void departing() override;
};

}  // namespace car_decoration
