#pragma once
#include "world/world_camera.h"

/// On a door to the town: that is where the town opens.
class TownArea : public Component {
public:
    COMPONENT(TownArea, Component, areaName)
    std::string areaName;
    void pressed() override { WorldCamera::chosenArea = areaName; }
};
