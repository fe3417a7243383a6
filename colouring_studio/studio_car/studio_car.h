#pragma once
#include "colouring_studio/host/studio_game_manager.h"
#include "core/cars/driven_car.h"
#include "engine/animator.h"

namespace colouring_studio {

/// The car that the child has coloured. It gains speed as long as it is told to drive, and brakes else.
class PlayerCar : public DrivenCar {
public:
    COMPONENT(PlayerCar, DrivenCar, acceleration, deceleration)
    float maxSpeed = 800;  ///< of the wheels, in degrees a second
    float acceleration = 200, deceleration = 400;
    float currentSpeed = 0;
    bool doDrive = false;
    Ref<Object> followCamera;

    void setFollowCamera(Ref<Object> camera) { followCamera = camera; }
    void moveCar() { doDrive = true; }
    void stopCar() { doDrive = false; }
    void accelerate();
    void decelerate();
    void drive();
    void disableMotor();
    void enableMotor();

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;

private:
    void follow();
    bool hasMotor = true;
};

/// Keeps a car from tipping over: its weight lies where the marker is.
class CentreOfWeight : public Component {
public:
    COMPONENT(CentreOfWeight, Component, com)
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
class CarGame : public StudioGameManager {
public:
    MANAGER(CarGame, StudioGameManager, carStartPlace, carEndPlace, mainCamera, carSound, carBrake, fillBar, dawn, rooster, crow)
    Ref<PlayerCar> carController;
    Ref<Object> carStartPlace, carEndPlace;
    Ref<Object> mainCamera;
    AudioClip carSound, carBrake;
    Ref<Object> player;
    float distance = 0;   ///< from the start to the end
    float stepsMade = 0;  ///< steps that the car has made
    Vec2 previousPlace;   ///< where it made the last one
    Ref<Sprite> fillBar;
    Ref<Animator> dawn;     ///< its state `dawn` goes as far as the car has come
    Ref<Animator> rooster;  ///< at the end of the road
    AudioClip crow;
    bool isEnd = false;

    colouring_studio::GameCategory gameCategory() const override { return colouring_studio::GameCategory::CAR; }

protected:
    void initialize() override;
    void updateGame() override;
    void onPause() override;
    void onResume() override;

private:
    void callMorning();
    bool isMorning = false;
};

}  // namespace colouring_studio
