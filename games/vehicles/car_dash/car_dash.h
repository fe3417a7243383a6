#pragma once
#include "core/drag/held.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/particles.h"
#include "engine/text.h"
#include "games/vehicles/car_dash/car.h"
#include "games/vehicles/car_dash/road.h"
#include "games/vehicles/garages.h"

namespace car_dash {

/// The child picks a car, or comes with the one it has just decorated, and drives it over the hills to the finish.
class CarDashGame : public MiniGameManager {
public:
    MANAGER(CarDashGame, MiniGameManager, garages, controls, skullLevels, monsterLevels, normalLevels, animalLevels, weirdLevels,
            confetti, prize, starCount, starSign, cheerSound, splashSound, giftSound, knockSounds, voices)
    OPERATIONS(CarDashGame, driveOut)
    Ref<Garages> garages;
    Ref<Object> controls;
    std::vector<Ref<Road>> skullLevels, monsterLevels, normalLevels, animalLevels, weirdLevels;
    Ref<Object> confetti;
    Ref<Object> prize;  ///< a template: stands above the car that has arrived
    Ref<Text> starCount;
    Ref<Object> starSign;
    AudioClip cheerSound, splashSound, giftSound;
    std::vector<AudioClip> knockSounds;
    std::vector<std::string> voices;  ///< of the drivers, by the numbers of their cars
    Ref<Object> currentCar;
    int stars = 0;

    void started() override;
    void driveOut();
    void collectStar();
    const std::string& driversVoice() const;
    void endAtCar();
    std::string mistakeInScene() const override;

private:
    void comeFromWorkshop();
    void showRoad(int garageId);
    /// From the garage to the start of the road, if it comes from there.
    Routine rollOut(float way);
};

/// The arrows, and the camera that follows the car.
class DrivingControls : public Manager {
public:
    MANAGER(DrivingControls, Manager, leftArrow, rightArrow, hint, smokeTemplate)
    Ref<class PressButton> leftArrow, rightArrow;
    Ref<Object> hint;
    Ref<Object> smokeTemplate;  ///< comes out of the car's pipe
    Ref<Car> car;
    bool canPlay = false;
    float idleTime = 0;

    void started() override;
    void frame() override;
    void disabled() override;
    void finish();

private:
    void steer();
    bool drivesInVain();
    /// Who drives already knows where they are; they hide nothing then, and still work.
    void showArrows(bool areShown);
    void follow();
    float wantedSize() const;

    bool areArrowsShown = true;
    float inVain = 0, triedAt = 0;  ///< for so many seconds, and where
    AudioClip engine;
    Ref<Particles> smoke;
};

/// Drives as long as it is held.
class PressButton : public Component {
public:
    COMPONENT(PressButton, Component)
    Held held;
    void pressed() override { hold(held.fingers() + 1); }
    void released() override { hold(held.fingers() - 1); }
    bool isToBeHeld() const override { return true; }

private:
    void hold(int fingers);
};

}  // namespace car_dash
