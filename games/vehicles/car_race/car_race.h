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
class SceneManagerCarRace : public MiniGameManager {
public:
    MANAGER(SceneManagerCarRace, MiniGameManager, garages, carTargetPos, levelCanvas, carSound, carHornSounds, drivers)
    OPERATIONS(SceneManagerCarRace, OnCarSelect)
    Ref<Garages> garages;
    Ref<Object> carTargetPos, levelCanvas;
    AudioClip carSound;
    std::vector<AudioClip> carHornSounds;
    std::vector<Picture> drivers;  ///< by the numbers of their cars
    Ref<CarWashCar> mycar;

    void started() override;
    void frame() override;
    void OnCarSelect();
    /// All other cars, in any order.
    std::vector<Ref<Object>> RandomCarCompititorList() const;
    void OnGameEnd(Vec2 middle);

private:
    Routine rollOut();
    bool followCam = false;
};

/// A race on two lanes against three others. The child holds the pedal, changes lanes and collects cookies.
class CarWashCarRaceController : public Manager {
public:
    MANAGER(CarWashCarRaceController, Manager, myTrack1, myTrack2, aiPosHolders, coinPrefab, coinHolder, smoke, uiCoinPos,
            uiFuelPos, fuelIndicator, coinTxt, countdown, gameStartTxt, totalCoinCollectedTxt, speedBtn, laneChangeBtn,
            laneArrowUp, laneArrowDown, handRef1, handRef2, portraits, fuelendPop, fuelPanelCoinbtn, carOnFuelPop,
            carOnFuelPopAnim, winPop, winPos, coinCollect, carBrake, carRace, winPopSound, dailyBonus, carReset, carStop,
            boxAudio, countAudio)
    OPERATIONS(CarWashCarRaceController, LaneChaneBtnClick, BuyFuelWithCoin, HomeBtnClick, Replay)
    Ref<Object> myTrack1, myTrack2;         ///< the heights of the back lane and the front lane
    std::vector<Ref<Object>> aiPosHolders;  ///< where the others line up; their lanes are those of their places
    Ref<Object> coinPrefab, coinHolder;     ///< a piece of what lies along the road, and what holds all of them
    Ref<Object> smoke;                      ///< comes out of the pipe when the child drives off
    Ref<Object> uiCoinPos, uiFuelPos, fuelIndicator;
    Ref<Object> countdown;
    Ref<Text> coinTxt, gameStartTxt, totalCoinCollectedTxt;
    Ref<Object> speedBtn, laneChangeBtn, laneArrowUp, laneArrowDown, handRef1, handRef2;
    std::vector<Ref<Sprite>> portraits;  ///< of all drivers, on the way from start to finish
    Ref<Object> fuelendPop, fuelPanelCoinbtn, carOnFuelPop;
    Ref<Animator> carOnFuelPopAnim;
    Ref<Object> winPop;
    std::vector<Ref<Object>> winPos;
    AudioClip coinCollect, carBrake, carRace, winPopSound, dailyBonus, carReset, carStop, boxAudio, countAudio;

    std::vector<Ref<CarWashCar>> cars;       ///< the child's car last
    std::vector<Ref<CarWashCar>> winResult;  ///< in the order in which they crossed the finish
    float speed = 0;
    bool isPointerDownOnSpeedBtn = false;
    bool isWin = true;  ///< the child's car stands still: before the start and without fuel
    bool isOutOfFuel = false;
    bool isLaneChanging = false;
    bool gameComplete = false;
    int totalCookeyCollected = 0;

    void started() override;
    void frame() override;
    float laneHeight(int lane) const { return (lane == 1 ? myTrack1 : myTrack2)->position().y; }

    void PointerDownOnSpeedButton();
    void PointerUpOnSpeedButton() { isPointerDownOnSpeedBtn = false; }
    void LaneChaneBtnClick();
    void BuyFuelWithCoin();
    void HomeBtnClick();
    void Replay();
    void FuelMeter();
    void UpdateCoin();

private:
    Ref<CarWashCar> car() const { return cars.back(); }
    Routine DisplayGamestartTimer();
    Routine BuyFuelWithCoinCoroutin();
    Routine WinPopCoinAnimation();
    void lineUp();
    void CreateCoinAndRoad();
    void placeTrouble(Ref<Object> trouble, int lane);
    void followPedal();
    void showProgress();
    void CheckWinResult();
    void showWinners();
    void honour(Ref<CarWashCar> one, Ref<Object> place);
    void runOutOfFuel();
    void hideHands();
    static void exhibit(Ref<CarWashCar> car, Ref<Object> place, float size);
    Tween fuel;
    float standstill = 0;  ///< for so long
    Ref<Object> ownPlace;  ///< of the child's car among the winners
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
