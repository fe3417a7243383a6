#pragma once
#include "core/cars/driven_car.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/particles.h"

namespace car_line {

/// A car that drives over what the child has drawn.
class CarLineCarController : public DrivenCar {
public:
    COMPONENT(CarLineCarController, DrivenCar, speed, torque, driver, dust, carsound, landSound, collect_Obj, collectable,
              dropObj)
    float speed = 1800;  ///< of the wheels, in degrees a second
    float torque = 5;    ///< of each motor
    Ref<Animator> driver;
    Ref<Particles> dust;
    Ref<AudioSource> carsound;
    AudioClip landSound;

    // Templates of what this car is about
    Ref<Object> collectable;           ///< lies on its way,
    Ref<Object> collect_Obj;           ///< comes out again where it is wanted,
    std::vector<Ref<Object>> dropObj;  ///< by those who wait there

    void started() override;
    void frame() override;
    void OnFrontPointerDown();
    /// Brakes until it stands.
    void Stop();
    /// Back to where it came from, and at rest.
    void Reset_Car_pos();
    void Gravity_Modifier(float car, float rear, float front);
    void sink();
    /// From now on no road carries it: it is moved like any other thing.
    void park();

private:
    void followSpeed();

    Vec2 defpos, last;
    float currentSpeed = 0;
    int framesInAir = 0;
    bool isDriving = false, isDusty = false;
};

}  // namespace car_line
