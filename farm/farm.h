#pragma once
#include "core/people/maker_visit.h"
#include "core/world/world.h"

namespace farm {

/// The farm, from the water yard to the car yard.
class FarmGameManager : public World {
public:
    MANAGER(FarmGameManager, World)
    bool& visit() const override { return FarmVisit::isFromFarmGame; }
};

}  // namespace farm
