/*
 * Puts a garment on a part, either as a picture on its sprite or as a layer of the figure above
 * it.
 */
#include "core/character/wardrobe.h"

void DressedPart::wear(const Garment& garment) {
    // Baring a part leaves the others alone, which also ends the recursion here.
    if (!garment.isEmpty())
        for (auto& part : replaces) part->wear({});
    Garment before = std::exchange(wearing, garment);
    // The twin must not name this part in return, or the calls would never end.
    if (twin) twin->wear(garment);
    if (auto sprite = get<Sprite>()) {
        sprite->picture = garment.picture;
        return;
    }
    auto figure = object().getAbove<Figure>();
    if (!before.layer.empty()) figure->takeOff(before.layer);
    if (before.motif || garment.motif)
        for (auto& joint : motifOn) {
            bool isPattern = garment.layer == "dress";
            figure->cover(joint, isPattern ? Picture() : garment.motif);
            figure->clothe(joint, isPattern ? garment.motif : Picture());
        }
    if (garment.layer.empty()) return;
    figure->wear(garment.layer);
    figure->tintLayer(garment.layer, garment.colour);
}
