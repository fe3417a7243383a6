#pragma once
#include "colouring_studio/host/studio_game_manager.h"
#include "core/cars/driven_car.h"
#include "core/drag/held.h"
#include "engine/animator.h"

namespace colouring_studio {

/// The car that the child has coloured. It gains speed as long as it is told to drive, and brakes else.
class PlayerCar : public DrivenCar {
public:
    COMPONENT(PlayerCar, DrivenCar)
    bool isDriving = false, hasMotor = true;
    Ref<Object> camera;  ///< goes with it

    void started() override;
    void frame() override;
    void contactBegan(Collider& other) override;

private:
    float speed = 0;  ///< of the wheels, in degrees a second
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
    MANAGER(CarGame, StudioGameManager, carStartPlace, carEndPlace, camera, carSound, carBrake, fillBar, dawn, rooster, crow)
    Ref<PlayerCar> car;
    Ref<Object> carStartPlace, carEndPlace;
    Ref<Object> camera;
    AudioClip carSound, carBrake;
    float distance = 0;   ///< from the start to the end
    float stepsMade = 0;  ///< steps that the car has made
    Vec2 previousPlace;   ///< where it made the last one
    Ref<Sprite> fillBar;
    Ref<Animator> dawn;     ///< its state `dawn` goes as far as the car has come
    Ref<Animator> rooster;  ///< at the end of the road
    AudioClip crow;
    bool isEnd = false;

    GameCategory gameCategory() const override { return GameCategory::car; }

protected:
    void initialize() override;
    void updateGame() override;
    void onPause() override;
    void onResume() override;

private:
    void callMorning();
    bool isMorning = false;
    Held held;
};

}  // namespace colouring_studio
