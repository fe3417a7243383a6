#pragma once
#include "engine/game.h"

/// Sees a part of the world that is `size` times 2 high. Each scene has one; the main one is that of the scene that came last.
class Camera : public Component {
public:
    COMPONENT(Camera, Component, size, background, order, groups)
    float size = 5;  ///< half the height of what it sees
    Colour background{0.65f, 0.87f, 0.98f};
    int order = 0;                    ///< later cameras draw over earlier ones
    std::vector<std::string> groups;  ///< shows only things of these groups; empty for all but those of other cameras

    Vec2 toScreen(Vec2 world) const;
    Vec2 toWorld(Vec2 screen) const;
    Rect view() const;  ///< what it sees, in the world
};

Ref<Camera> mainCamera();

/// The screen's shape: 1080 high, and so many pixels wide.
float screenWidth();
constexpr float screenHeight = 1080;
void setScreenWidth(float pixels);
