#pragma once
#include "core/game_manager/game_manager.h"

/// On a door to the town: that is where the town opens.
class TownArea : public Component {
public:
    COMPONENT(TownArea, Component, areaName)
    std::string areaName;
    void pressed() override { GameManager::instance->cityGameAreaName = areaName; }
};
