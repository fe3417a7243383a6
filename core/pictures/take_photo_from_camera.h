#pragma once
#include "engine/sprite.h"

/// Shows what the device's camera sees until a picture is taken; that one can be used or taken again.
class TakePhotoFromCamera : public Component {
public:
    COMPONENT(TakePhotoFromCamera, Component, view, takeButton, redoButton, useButton)
    OPERATIONS(TakePhotoFromCamera, take, redo, use)
    Ref<Sprite> view;
    Ref<Object> takeButton, redoButton, useButton;

    /// False if there is no camera. `taken` gets the whole picture; `givenUp` is told that there will be none.
    bool open(std::function<void(const Texture&)> taken, std::function<void()> givenUp = {});
    void take();
    void redo() { setLive(true); }
    void use();
    void frame() override;
    void disabled() override;
    void appPaused(bool isPaused) override;

private:
    void setLive(bool to);

    std::function<void(const Texture&)> taken;
    std::function<void()> givenUp;
    Texture snap;
    bool isLive = false;
};

/// The middle of a picture as a square of so many pixels, or only this share of it.
Texture squareOf(const Texture& picture, int side, float share = 1);
