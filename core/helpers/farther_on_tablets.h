#pragma once
#include <utility>

#include "engine/panel.h"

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
