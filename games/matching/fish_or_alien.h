#pragma once
#include "core/drag/drag.h"
#include "engine/figure.h"

enum class Habitat { water, space };

/// A fish or an alien that the child brings to where its kind lives. Its first child is its figure, which can be anybody.
class FishOrAlien : public Drag {
public:
    COMPONENT(FishOrAlien, Drag, habitat, looks, room)
    Habitat habitat = Habitat::water;
    std::vector<FigureName> looks;  ///< of its kind
    Vec2 room{2, 2};                ///< into which the figure fits, around its middle

    void become(const FigureName& who);
};
