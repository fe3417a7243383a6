#pragma once
#include "engine/figure.h"
#include "engine/sprite.h"

/// Something to wear. Hats and the like are pictures that stay on a point of the figure; clothes are layers of the figure
/// itself, in a colour, and a motif on them that moves along below arms and head.
struct Garment {
    Picture picture;
    std::string layer;
    Colour colour;
    Picture motif;  ///< keeps its shape on every build; on the layer `dress` a pattern for all of it, stretched with the dress
    RECORD(Garment, picture, layer, colour, motif)

    bool isEmpty() const { return !picture && layer.empty() && !motif; }
};

/// One part of a figure that can be dressed: a sprite that follows it, or the figure's own clothes. `core/character/clothes`
/// below a pet or Tuvo has them all; glasses sit on the pets' eyes, but would cover Tuvo's trunk.
class DressedPart : public Component {
public:
    COMPONENT(DressedPart, Component, replaces, motifOn, twin)
    std::vector<Ref<DressedPart>> replaces;     ///< are bared when something is put on here: a dress takes off the shirt
    std::vector<std::string> motifOn{"chest"};  ///< the joints that show a garment's motif
    Ref<DressedPart> twin;                      ///< wears the same: the other arm

    /// Instead of what was worn here. An empty garment bares the part.
    void wear(const Garment& garment);
    const Garment& worn() const { return wearing; }

private:
    Garment wearing;
};

/// A costume: one garment for each part, some of them empty.
template <class Part>
void dress(const std::vector<Ref<Part>>& parts, const std::vector<Garment>& garments) {
    for (size_t i = 0; i < parts.size(); i++) parts[i]->wear(garments.at(i));
}
