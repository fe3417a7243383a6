#include "core/character/wardrobe.h"

void DressedPart::wear(const Garment& garment) {
    if (!garment.isEmpty())
        for (auto& part : replaces) part->wear({});
    if (auto sprite = get<Sprite>()) {
        sprite->picture = garment.picture;
        return;
    }
    auto figure = object().getAbove<Figure>();
    if (!worn.empty()) figure->takeOff(worn);
    worn = garment.layer;
    if (worn.empty()) return;
    figure->wear(worn);
    figure->tintLayer(worn, garment.colour);
}
