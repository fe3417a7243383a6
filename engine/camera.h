#pragma once
#include "engine/game.h"
#include "engine/texture.h"

/// The part of the screen that a camera fills, as shares: `0 0 0.5 1` is the left half.
struct Viewport {
    float x = 0, y = 0, width = 1, height = 1;
    bool operator==(const Viewport&) const = default;
};
template <>
struct FieldType<Viewport> {
    static void read(const FieldReader& from, Viewport& to);
};

/// Sees a part of the world that is `size` times 2 high, less when its object is scaled down. Each scene has one; the main one is
/// that of the scene that came last. Besides it, those draw that show chosen groups, a part of the screen, or into a texture.
class Camera : public Component {
public:
    COMPONENT(Camera, Component, size, background, order, groups, viewport)
    float size = 5;                          ///< half the height of what it sees
    Colour background{0.65f, 0.87f, 0.98f};  ///< without alpha, what earlier cameras drew stays
    int order = 0;                           ///< later cameras draw over earlier ones
    /// Shows only things of these groups; empty for all but those of other cameras. A group holds for all below.
    std::vector<std::string> groups;
    Viewport viewport;
    Texture target;  ///< draws into it instead of on the screen

    /// Half the height of what it sees now.
    float reach() const { return size * object().localScale().y; }
    Vec2 toScreen(Vec2 world) const;
    Vec2 toWorld(Vec2 screen) const;
    Rect view() const;  ///< what it sees, in the world
    bool isDrawing() const;

    Camera();
    ~Camera() override;

private:
    Rect screenArea() const;
};

Ref<Camera> mainCamera();
/// All there are, in the order in which they draw.
const std::vector<Camera*>& allCameras();
/// What a camera sees, as a picture of that size that code can read.
Texture photograph(const Camera& camera, int width, int height);

/// The screen's shape: 1080 high, and so many pixels wide.
float screenWidth();
constexpr float screenHeight = 1080;
void setScreenWidth(float pixels);
/// How much of the world it shows from left to right, where 10 are seen from top to bottom.
inline float viewWidth() { return screenWidth() / screenHeight * 10; }
