#pragma once
#include <set>

#include "core/paint/dust_area.h"
#include "core/toppings/topping.h"
#include "engine/animator.h"

namespace car_colouring {

/// A car out of a colouring book: its body and its wheels take paint, and its body takes stickers. A wheel
/// that has been painted spins.
class Car : public Component {
public:
    COMPONENT(Car, Component, stickers, particleEffect, mudCoat, carSound, largest, seats)
    Ref<Object> stickers;        ///< lies on the body, and cuts off what hangs over
    Ref<Object> particleEffect;  ///< smoke, while it drives
    Ref<DustArea> mudCoat;       ///< a template
    AudioClip carSound;
    float largest = 1;  ///< its scale in the yard on the longest screen
    /// For cows on its roof, as shares of its length; none lies before a driver's face.
    std::vector<float> seats{0.22f, 0.5f, 0.36f};

    // Found below it by their names: `Body`, `Wheel1`, `Wheel2`, `Driver`
    Ref<PaintSurface> carBodyColouringArea, carWheel1ColouringArea, carWheel2ColouringArea;
    Ref<Animator> carAnimator, driver;
    Ref<DustArea> mud;  ///< on its paint, until it is rubbed off

    void created() override;
    std::vector<Ref<PaintSurface>> areas() const {
        return {carBodyColouringArea, carWheel1ColouringArea, carWheel2ColouringArea};
    }
    float sizeInYard() const;
    void letPaint(bool isAllowed);
    void letMoveStickers(bool isAllowed);
    /// Its engine runs and its wheels turn, or it stands.
    void setDriving(bool isDriving);
    /// The driver is glad, and goes back to the wheel.
    void cheer(const std::string& how = "drive_happy");
    bool isPainted() const;
    bool isFull(const Ref<PaintSurface>& area) const { return awake.contains(area.get()); }
    bool areWheelsFull() const { return isFull(carWheel1ColouringArea) && isFull(carWheel2ColouringArea); }
    /// On the spot, while the land passes by.
    void turnWheels(bool areTurning);
    /// Its body, but for the windows.
    void getMuddy();
    /// On its roof, so far from its rear end as a share of its length.
    Vec2 roof(float share) const;

private:
    void wakeIfFull(PaintSurface& area);
    std::set<PaintSurface*> awake;  ///< that have got most of their paint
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
class StickerOnCar : public Topping {
public:
    COMPONENT(StickerOnCar, Topping)
    void created() override;
    void pressed() override;
    void released() override;
    void letGo() override;
};

}  // namespace car_colouring
