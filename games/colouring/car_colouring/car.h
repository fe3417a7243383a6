#pragma once
#include "core/paint/paint_surface.h"
#include "core/toppings/topping.h"
#include "engine/animator.h"

namespace car_colouring {

/// A car out of a colouring book: its body and its wheels take paint, and its body takes stickers.
class CarColoringCarObj : public Component {
public:
    COMPONENT(CarColoringCarObj, Component, stickers, partical_effect, car_sound, largest)
    Ref<Object> stickers;         ///< lies on the body, and cuts off what hangs over
    Ref<Object> partical_effect;  ///< smoke, while it drives
    AudioClip car_sound;
    float largest = 1;  ///< its scale in the yard on the longest screen

    // Found below it by their names: `Body`, `Wheel1`, `Wheel2`, `Driver`
    Ref<PaintSurface> carbodycoloringarea, carwheel1coloringarea, carwheel2coloringarea;
    Ref<Animator> car_Anim, driver;

    void created() override;
    std::vector<Ref<PaintSurface>> areas() const { return {carbodycoloringarea, carwheel1coloringarea, carwheel2coloringarea}; }
    float sizeInYard() const;
    void letPaint(bool isAllowed);
    void letMoveStickers(bool isAllowed);
    /// Its engine runs and its wheels turn, or it stands.
    void setDriving(bool isDriving);
    /// The driver is glad, and goes back to the wheel.
    void cheer(const std::string& how = "drive_happy");
    bool isPainted() const;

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

/// A sticker for the car. Over the dustbin it is thrown away.
class MoveStickerColoringCar : public Topping {
public:
    COMPONENT(MoveStickerColoringCar, Topping)
    void created() override;
    void pressed() override;
    void released() override;
    void letGo() override;
};

}  // namespace car_colouring
