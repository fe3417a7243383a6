#pragma once
#include "core/world/spot.h"

namespace space_centre {

class TestTube : public Movable {
public:
    COMPONENT(TestTube, Movable)
};
SPOT(Burner, Spot, takes = "TestTube");
SPOT(LabBench, Spot, refuses = "Creature");

}  // namespace space_centre
