#pragma once
#include <utility>

#include "engine/panel.h"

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

/// On a tablet, which is less wide than a phone, the camera sees from farther away.
class FartherOnTablets : public ViewBound {
public:
    COMPONENT(FartherOnTablets, Component, tabletSize)
    float tabletSize = 6.35f;

    void follow() override {
        constexpr float widest = 1.55f;  // times as wide as high
        bool now = screenWidth() < widest * screenHeight;
        if (now == std::exchange(isFar, now)) return;
        if (now) phoneSize = get<Camera>()->size;
        get<Camera>()->size = now ? tabletSize : phoneSize;
    }

private:
    bool isFar = false;
    float phoneSize = 5;
};
