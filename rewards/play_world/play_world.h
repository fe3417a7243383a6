#pragma once
#include "core/world/world.h"

namespace play_world {

/// The dolls' house.
class DaraRewardManager : public World {
public:
    MANAGER(DaraRewardManager, World, bgMusic)
    AudioClip bgMusic;
    void started() override;
};

}  // namespace play_world
