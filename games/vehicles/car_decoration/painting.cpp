#include "games/vehicles/car_decoration/painting.h"

#include "engine/collider.h"

namespace car_decoration {

void ColoringActivityControllerCarDecoration::arrived() {
    constexpr int brush = 34;
    if (!coloringArea) {
        coloringArea = car->letPaint();
        coloringArea->erSize = brush;
        coloringArea->onMove.listen(this, [this](Vec2) { understood(); });
        box->serve({coloringArea});
        box->SelectColorSection(PaintBox::colour);
    }
    coloringArea->get<Collider>()->setOn(true);
}

void ColoringActivityControllerCarDecoration::departing() { coloringArea->get<Collider>()->setOn(false); }

}  // namespace car_decoration
