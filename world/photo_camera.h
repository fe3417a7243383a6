#pragma once
#include "core/scene_components/taps.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "world/grower.h"

/// A photograph that can be carried about.
class Photo : public Component {
public:
    COMPONENT(Photo, Component, picture)
    Ref<Sprite> picture;
    void show(const Texture& photograph);
    const Texture& photograph() const { return taken; }

private:
    Texture taken;
};

/// Photographs what its eye sees, shows it on its screen and lets the photograph hang out below, in front of those before.
class InstantCamera : public SceneTap {
public:
    COMPONENT(InstantCamera, SceneTap, eye, photo, slot, flash, button, screen, pixels)
    Ref<Camera> eye;
    Ref<Object> photo;
    Ref<Spot> slot;
    Ref<Sprite> flash;
    Ref<Object> button;
    Ref<Sprite> screen;  ///< shows the newest picture at once; it may have none
    Vec2 pixels{400, 300};
    void started() override;

protected:
    void answer() override;
    virtual void printed(Movable&) {}  ///< it hangs there now

private:
    Routine print(Texture picture);
    Litter photos{30};
};
