#pragma once
#include "engine/camera.h"

/// Shows as much of the world from left to right as the scene's designer saw, whatever the screen's shape.
class ResizeCameraRespectToScreenResolution : public Component {
public:
    COMPONENT(ResizeCameraRespectToScreenResolution, Component, screenWidthUsedToDesignLevel, screenHightUsedToDesignLevel)
    int screenWidthUsedToDesignLevel = 2100, screenHightUsedToDesignLevel = 900;

    void created() override {
        float designed = static_cast<float>(screenWidthUsedToDesignLevel) / static_cast<float>(screenHightUsedToDesignLevel);
        if (auto camera = get<Camera>()) camera->size *= designed * screenHeight / screenWidth();
    }
};
