#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/vehicles/car_race/race_car.h"
#include "games/vehicles/car_race/track.h"
#include "games/vehicles/garages.h"

namespace car_race {

constexpr int laneGap = 1000;  ///< in the draw list, between the lanes

/// The child picks a place and a car, which drives to the start. There the race takes over.
class CarRaceGame : public MiniGameManager {
public:
    MANAGER(CarRaceGame, MiniGameManager, garages, carTargetPlace, levelCanvas, drivers)
    OPERATIONS(CarRaceGame, onCarSelect)
    Ref<Garages> garages;
    Ref<Object> carTargetPlace, levelCanvas;
    std::vector<Picture> drivers;  ///< by the numbers of their cars
    Ref<RaceCar> myCar;

    void started() override;
    void frame() override;
    void onCarSelect();
    /// All other cars, in any order.
    std::vector<Ref<Object>> randomCarCompetitorList() const;
    void onGameEnd(Vec2 middle);
    std::string mistakeInScene() const override;

private:
    Routine rollOut();
    bool followCam = false;
};

/// A race on two lanes against three others. The child holds the pedal, changes lanes and collects cookies.
class Race : public Manager {
public:
    MANAGER(Race, Manager, track1, track2, aiPosHolders, coinTemplate, coinHolder, smoke, uiCoinPlace, uiFuelPlace, fuelIndicator,
            coinText, countdown, startFlag, gameStartText, totalCoinCollectedText, speedButton, laneChangeButton, laneArrowUp,
            laneArrowDown, handRef1, handRef2, portraits, fuelEndPop, fuelPanelCoinButton, carOnFuelPop, carOnFuelPopAnim, winPop,
            winPlaces, coinCollect, carBrake, winPopSound, dailyBonus, carReset, carStop, boxAudio, countAudio)
    OPERATIONS(Race, laneChangeButtonClick, buyFuelWithCoin, homeButtonClick, replay)
    Ref<Object> track1, track2;             ///< the heights of the back lane and the front lane
    std::vector<Ref<Object>> aiPosHolders;  ///< where the others line up; their lanes are those of their places
    Ref<Object> coinTemplate, coinHolder;   ///< a piece of what lies along the road, and what holds all of them
    Ref<Object> smoke;                      ///< comes out of the pipe when the child drives off
    Ref<Object> uiCoinPlace, uiFuelPlace, fuelIndicator;
    Ref<Object> countdown, startFlag;  ///< the flag comes after the last number
    Ref<Text> coinText, gameStartText, totalCoinCollectedText;
    Ref<Object> speedButton, laneChangeButton, laneArrowUp, laneArrowDown, handRef1, handRef2;
    std::vector<Ref<Sprite>> portraits;  ///< of all drivers, on the way from start to finish
    Ref<Object> fuelEndPop, fuelPanelCoinButton, carOnFuelPop;
    Ref<Animator> carOnFuelPopAnim;
    Ref<Object> winPop;
    std::vector<Ref<Object>> winPlaces;  ///< the race is over when there is a car for each
    AudioClip coinCollect, carBrake, winPopSound, dailyBonus, carReset, carStop, boxAudio, countAudio;

    std::vector<Ref<RaceCar>> cars;       ///< the child's car last
    std::vector<Ref<RaceCar>> winResult;  ///< in the order in which they crossed the finish
    float speed = 0;
    bool isPointerDownOnSpeedButton = false;
    bool isStopped = true;  ///< the child's car stands still: before the start and without fuel
    bool isOutOfFuel = false;
    bool isLaneChanging = false;
    bool gameComplete = false;
    int totalCookieCollected = 0;

    void started() override;
    void frame() override;
    float laneHeight(int lane) const { return (lane == 1 ? track1 : track2)->position().y; }

    void pointerDownOnSpeedButton();
    void pointerUpOnSpeedButton() { isPointerDownOnSpeedButton = false; }
    void laneChangeButtonClick();
    void buyFuelWithCoin();
    void homeButtonClick();
    void replay();
    void refuel();
    void updateCoin();

private:
    Ref<RaceCar> car() const { return cars.back(); }
    /// For the child: it has arrived, or three others have.
    bool hasEnded() const { return gameComplete || car()->isAiCarCompleted; }
    Routine displayGameStartTimer();
    Routine buyFuelWithCoinCoroutine();
    Routine winPopCoinAnimation();
    void lineUp();
    void createCoinAndRoad();
    void placeTrouble(Ref<Object> trouble, int lane);
    void followPedal();
    void showProgress();
    void checkWinResult();
    void showWinners();
    void endDrive();
    void runOutOfFuel();
    void hideHands();
    static void exhibit(Ref<RaceCar> car, Ref<Object> place, float size);
    Tween fuel;
    float standstill = 0;  ///< for so long
    float ahead = 3;       ///< from the car to the middle of the view
    Ref<Object> cheeredPlace;
};

/// Drives as long as it is held.
class SpeedPedal : public Component {
public:
    COMPONENT(SpeedPedal, Component, normal, down)
    Ref<Object> normal, down;  ///< how it looks
    void pressed() override;
    void released() override;
};

}  // namespace car_race
