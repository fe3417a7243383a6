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

void PaintStation::departing() { colouringArea->get<Collider>()->setOn(false); }

}  // namespace car_decoration
