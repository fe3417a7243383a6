#pragma once
#include "colouring_studio/host/mini_game_manager.h"
#include "core/cars/driven_car.h"
#include "engine/animator.h"

namespace colouring_studio {

/// The car that the child has coloured. It gains speed as long as it is told to drive, and brakes else.
class CarController : public DrivenCar {
public:
    COMPONENT(CarController, DrivenCar, acceleration, deceleration)
    float maxSpeed = 800;  ///< of the wheels, in degrees a second
    float acceleration = 200, deceleration = 400;
    float currentSpeed = 0;
    bool doDrive = false;
    Ref<Object> followCamTransform;

    void SetFollowCamera(Ref<Object> camera) { followCamTransform = camera; }
    void MoveCar() { doDrive = true; }
    void StopCar() { doDrive = false; }
    void Accelerate();
    void Decelerate();
    void Drive();
    void DisableMotor();
    void EnableMotor();

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;

private:
    void follow();
    bool hasMotor = true;
};

/// Keeps a car from tipping over: its weight lies where the marker is.
class CarCenterPoint : public Component {
public:
    COMPONENT(CarCenterPoint, Component, com)
    Ref<Object> com;
    void started() override;
};

/// Sleeps under the road, and laughs when wheels tickle it.
class SleepingGiant : public Component {
public:
    COMPONENT(SleepingGiant, Component, laugh)
    AudioClip laugh;
    void contactBegan(Collider& other) override;
    void contactEnded(Collider& other) override;
    void wakeUp();

private:
    int wheels = 0;  ///< and other parts of the car that are above it
    bool isAwake = false;
};

/// A bird that has found the best place to sleep, until a car comes.
class SleepingBird : public Component {
public:
    COMPONENT(SleepingBird, Component, flutter)
    AudioClip flutter;
    void contactBegan(Collider& other) override;
};

/// The child holds a finger on the screen, and the car drives over the heads of giants into the morning.
class CarMoveManager : public MiniGameManager {
public:
    MANAGER(CarMoveManager, MiniGameManager, carStartPos, carEndPos, mainCamera, carSound, carBreak, fillBer, dawn, rooster, crow)
    Ref<CarController> carController;
    Ref<Object> carStartPos, carEndPos;
    Ref<Object> mainCamera;
    AudioClip carSound, carBreak;
    Ref<Object> playerTransform;
    float distance = 0;     ///< from the start to the end
    float setDistance = 0;  ///< steps that the car has made
    Vec2 previousPos;       ///< where it made the last one
    Ref<Sprite> fillBer;
    Ref<Animator> dawn;     ///< its state `dawn` goes as far as the car has come
    Ref<Animator> rooster;  ///< at the end of the road
    AudioClip crow;
    bool isEnd = false;

    colouring_studio::GameCategory GameCategory() const override { return colouring_studio::GameCategory::CAR; }

protected:
    void Initialize() override;
    void UpdateGame() override;
    void OnPause() override;
    void OnResume() override;

private:
    void callMorning();
    bool isMorning = false;
};

}  // namespace colouring_studio
