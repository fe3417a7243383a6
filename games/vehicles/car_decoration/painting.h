#pragma once
#include "core/hint_hand/bare_spot.h"
#include "core/paint/paint_box.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// The child paints the car with a finger: with colours, glitter or patterns.
class PaintStation : public Station {
public:
    MANAGER(PaintStation, Station, box)
    Ref<PaintBox> box;
    Ref<PaintSurface> colouringArea;
    HelpingHand::Move nextMove() override;

protected:
    void arrived() override;
    void departing() override;

private:
    BareSpot from, to;
};

}  // namespace car_decoration
