#pragma once
#include "core/paint/paint_surface.h"
#include "core/toppings/topping.h"
#include "engine/animator.h"

namespace car_colouring {

/// A car out of a colouring book: its body and its wheels take paint, and its body takes stickers.
class Car : public Component {
public:
    COMPONENT(Car, Component, stickers, smoke, motor, largest)
    Ref<Object> stickers;  ///< lies on the body, and cuts off what hangs over
    Ref<Object> smoke;     ///< while it drives
    AudioClip motor;
    float largest = 1;  ///< its scale in the yard on the longest screen

    // Found below it by their names: `Body`, `Wheel1`, `Wheel2`, `Driver`
    Ref<PaintSurface> body, wheel1, wheel2;
    Ref<Animator> carAnimator, driver;

    void created() override;
    std::vector<Ref<PaintSurface>> areas() const { return {body, wheel1, wheel2}; }
    float sizeInYard() const;
    /// Its engine runs and its wheels turn, or it stands.
    void setDriving(bool isDriving);
    /// The driver is glad, and goes back to the wheel.
    void cheer(const std::string& how = "drive_happy");

private:
    int strokes = 0;
};

/// An eye that follows the finger, and blinks.
class CarEye : public Component {
public:
    COMPONENT(CarEye, Component, pupil, lid)
    Ref<Object> pupil, lid;
    void frame() override;

private:
    float untilBlink = 2;
};

/// A sticker for a car or a page. Over the dustbin it is thrown away.
class StickerOnCar : public Topping {
public:
    COMPONENT(StickerOnCar, Topping)
    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void letGo() override;
};

}  // namespace car_colouring
