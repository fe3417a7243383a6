#pragma once
#include "engine/camera.h"

/// Shows as much of the world from left to right as the scene's designer saw, whatever the screen's shape.
class FixedWidthView : public Component {
public:
    COMPONENT(FixedWidthView, Component, screenWidthUsedToDesignLevel, screenHeightUsedToDesignLevel)
    int screenWidthUsedToDesignLevel = 2100, screenHeightUsedToDesignLevel = 900;

    void created() override {
        float designed = static_cast<float>(screenWidthUsedToDesignLevel) / static_cast<float>(screenHeightUsedToDesignLevel);
        if (auto camera = get<Camera>()) camera->size *= designed * screenHeight / screenWidth();
    }
};
