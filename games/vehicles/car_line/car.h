#pragma once
#include "core/cars/driven_car.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/particles.h"

namespace car_line {

/// A car that drives over what the child has drawn.
class Car : public DrivenCar {
public:
    COMPONENT(Car, DrivenCar, speed, torque, driver, dust, carSound, landSound, gift, collectable, guests)
    float speed = 1800;  ///< of the wheels, in degrees a second
    float torque = 5;    ///< of each motor
    Ref<Animator> driver;
    Ref<Particles> dust;
    Ref<AudioSource> carSound;
    AudioClip landSound;

    // Templates of what this car is about
    Ref<Object> collectable;          ///< lies on its way,
    Ref<Object> gift;                 ///< comes out again where it is wanted,
    std::vector<Ref<Object>> guests;  ///< by those who wait there

    void started() override;
    void frame() override;
    void startDriving();
    /// Brakes until it stands.
    void stop();
    /// Back to where it came from, and at rest.
    void goBack();
    void setGravity(float car, float rear, float front);
    void sink();
    /// From now on no road carries it: it is moved like any other thing.
    void park();

private:
    void followSpeed();

    Vec2 startPlace, last;
    float currentSpeed = 0;
    int framesInAir = 0;
    bool isDriving = false, isDusty = false;
};

}  // namespace car_line
