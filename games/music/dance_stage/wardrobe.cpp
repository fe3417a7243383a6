/*
 * Parts with a sprite swap its picture; the others swap a layer of the figure above them,
 * remembering the old one so that it comes off first. An empty layer leaves the part bare.
 */
#include "games/music/dance_stage/wardrobe.h"

namespace dance_stage {

void DanceMusicalsBodyObject::wear(const Garment& garment) {
    if (auto sprite = get<Sprite>()) {
        sprite->picture = garment.picture;
        return;
    }
    auto fox = object().getAbove<Figure>();
    if (!worn.empty()) fox->takeOff(worn);
    worn = garment.layer;
    if (worn.empty()) return;
    fox->wear(worn);
    fox->tintLayer(worn, garment.colour);
}

void dress(const std::vector<Ref<DanceMusicalsBodyObject>>& parts, const DanceMusicalsDressChange& look) {
    for (size_t i = 0; i < parts.size(); i++) parts[i]->wear(look.foxDressData.at(i));
}

}  // namespace dance_stage
