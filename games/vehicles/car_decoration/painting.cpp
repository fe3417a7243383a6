#include "games/vehicles/car_decoration/painting.h"

#include "engine/collider.h"

namespace car_decoration {

void PaintStation::arrived() {
    constexpr int brush = 34;
    if (!colouringArea) {
        colouringArea = car->letPaint();
        colouringArea->eraserSize = brush;
        colouringArea->onMove.listen(this, [this](Vec2) { understood(); });
        box->serve({colouringArea});
        box->selectColourSection(PaintBox::colour);
    }
    colouringArea->get<Collider>()->setOn(true);
}

/// One stroke along the car.
HelpingHand::Move PaintStation::nextMove() {
    constexpr Vec2 begin{-1.4f, 1.1f}, end{1.1f, 1.2f};
    if (isUnderstood) return {};
    return {from.at(car->object().world()(begin)), to.at(car->object().world()(end))};
}

void PaintStation::departing() { colouringArea->get<Collider>()->setOn(false); }

}  // namespace car_decoration
