#pragma once
#include "engine/figure.h"
#include "engine/sprite.h"

namespace dance_stage {

/// Something to wear. Hats and the like are pictures that stay on the fox; clothes are layers of the fox itself.
struct Garment {
    Picture picture;
    std::string layer;
    Colour colour;
    RECORD(Garment, picture, layer, colour)
};

/// A whole new look: a garment for each part of the fox, some of them empty.
struct DanceMusicalsDressChange {
    std::vector<Garment> foxDressData;
    RECORD(DanceMusicalsDressChange, foxDressData)
};

/// One part of the fox that can be dressed.
class DanceMusicalsBodyObject : public Component {
public:
    COMPONENT(DanceMusicalsBodyObject, Component, id)
    int id = 0;

    void wear(const Garment& garment);

private:
    std::string worn;  ///< the layer
};

void dress(const std::vector<Ref<DanceMusicalsBodyObject>>& parts, const DanceMusicalsDressChange& look);

}  // namespace dance_stage
