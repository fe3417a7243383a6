#pragma once
#include "core/world/world.h"

namespace ticket_playroom {

/// The tower of toys.
class DovarRewardManager : public World {
public:
    MANAGER(DovarRewardManager, World)
    void started() override;
};

}  // namespace ticket_playroom
