#pragma once
#include "core/character/wardrobe.h"

/// A garment or costume as it hangs in a cupboard.
class Hanger : public Component {
public:
    COMPONENT(Hanger, Component, cloth, motif, hat, back, cloths)
    Ref<Sprite> cloth, motif, hat, back;
    /// Clothes that a figure has as layers: white, to be tinted.
    struct Cloth {
        std::string layer;
        Picture picture;
        Vec2 motifAt;
        float motifSize = 0.6f;
        RECORD(Cloth, layer, picture, motifAt, motifSize)
    };
    std::vector<Cloth> cloths;

    void hang(const Garment& garment);
    /// In the order of the parts of `core/character/clothes`.
    void hang(const std::vector<Garment>& costume);
    /// Makes it as large as that room allows, and puts its middle where the hanger is.
    void fit(Vec2 room);
};
