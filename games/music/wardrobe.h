#pragma once
#include "engine/figure.h"
#include "engine/sprite.h"

/// Something to wear. Hats and the like are pictures that stay on the figure; clothes are layers of the figure itself.
struct Garment {
    Picture picture;
    std::string layer;
    Colour colour;
    RECORD(Garment, picture, layer, colour)
};

/// One part of a figure that can be dressed: a sprite that follows it, or the figure's own clothes.
class DressedPart : public Component {
public:
    COMPONENT(DressedPart, Component)
    void wear(const Garment& garment);

private:
    std::string worn;  ///< the layer
};

/// One garment for each part, some of them empty.
template <class Part>
void dress(const std::vector<Ref<Part>>& parts, const std::vector<Garment>& garments) {
    for (size_t i = 0; i < parts.size(); i++) parts[i]->wear(garments.at(i));
}
