/*
 * Shows a garment as tinted cloth with a motif or as a plain picture, and a costume as its dress
 * with two pictures added.
 */
#include "core/character/hanger.h"

#include <algorithm>

#include "core/helpers/centred.h"

void Hanger::hang(const Garment& garment) {
    auto found = std::ranges::find(cloths, garment.layer, &Cloth::layer);
    bool isCloth = found != cloths.end();
    cloth->picture = isCloth ? found->picture : Picture();
    cloth->colour = garment.colour;
    motif->picture = garment.motif;
    if (isCloth) {
        motif->object().setLocalPosition(found->motifAt);
        motif->object().setLocalScale(found->motifSize);
    }
    // Set for cloth too, so a hat shown earlier gives way to the garment's own picture or none.
    hat->picture = garment.picture;
    if (isCloth || !garment.picture) return;
    constexpr float widest = 1.5f;
    Rect box = garment.picture.box();
    // Shrinks but never enlarges: 3 x 2 gets 0.5, 1 x 1 stays.
    float size = std::min(1.f, widest / std::max(box.size().x, box.size().y));
    hat->object().setLocalScale(size);
    hat->object().setLocalPosition(box.middle() * -size);
}

void Hanger::hang(const std::vector<Garment>& costume) {
    for (auto& garment : costume)
        if (garment.layer == "dress") hang(garment);
    // Follows the loop, since hanging the dress sets the hat too.
    hat->picture = costume.at(5).picture;
    hat->object().setLocalScale(0.5f);
    back->picture = costume.at(6).picture;
}

void Hanger::fit(Vec2 room) { fitInto(room, &object(), position()); }
