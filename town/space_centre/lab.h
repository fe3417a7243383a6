#pragma once
#include "core/world/spot.h"

namespace space_centre {

class ChemicalsTestTube : public Movable {
public:
    COMPONENT(ChemicalsTestTube, Movable)
};
SPOT(DropOnBurner, Spot, takes = "ChemicalsTestTube");
SPOT(DropOnChemicalLab, Spot, refuses = "Creature");

}  // namespace space_centre
