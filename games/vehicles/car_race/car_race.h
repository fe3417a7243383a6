#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/vehicles/car_race/convoy.h"
#include "games/vehicles/car_race/cookie_tower.h"
#include "games/vehicles/car_race/race_car.h"
#include "games/vehicles/car_race/track.h"
#include "games/vehicles/garages.h"

namespace car_race {

constexpr int laneGap = 1000;  ///< in the draw list, between the lanes
constexpr float start = 40, finish = 310;

/// The child picks a place and a car, which drives to the start. There the race takes over.
class SceneManagerCarRace : public MiniGameManager {
public:
    MANAGER(SceneManagerCarRace, MiniGameManager, garages, carTargetPos, levelCanvas, carSound, carHornSounds, drivers)
    OPERATIONS(SceneManagerCarRace, onCarSelect)
    Ref<Garages> garages;
    Ref<Object> carTargetPos, levelCanvas;
    AudioClip carSound;
    std::vector<AudioClip> carHornSounds;
    std::vector<Picture> drivers;  ///< by the numbers of their cars
    Ref<RaceCar> myCar;

    void started() override;
    void frame() override;
    void onCarSelect();
    /// All other cars, in any order.
    std::vector<Ref<Object>> randomCarCompetitorList() const;
    void onGameEnd(Vec2 middle);

private:
    Routine rollOut();
    bool followCam = false;
};

/// The road is the pedal: the child's car drives as long as a finger is on it, and comes to where the finger is.
class Steering : public Component {
public:
    COMPONENT(Steering, Component)
    bool isHeld = false;
    float height = 0;  ///< of the finger
    void pressed() override;
    void dragged() override;
    void released() override { isHeld = false; }
};

/// A race on two lanes against three others. The child drives and steers with one finger, and collects cookies.
class Race : public Manager {
public:
    MANAGER(Race, Manager, myTrack1, myTrack2, aiPosHolders, coinPrefab, coinHolder, smoke, uiFuelPos, fuelIndicator, countdown,
            startFlag, gameStartText, steering, hand, portraits, fuelEndPop, fuelPanelCoinButton, carOnFuelPop, carOnFuelPopAnim,
            winPop, winPos, guests, coinCollect, carBrake, carRace, winPopSound, dailyBonus, carReset, carStop, boxAudio,
            countAudio, revSound, cookieTower, sharingHand, convoy)
    OPERATIONS(Race, buyFuelWithCoin, homeButtonClick, replay)
    Ref<Object> myTrack1, myTrack2;         ///< the heights of the back lane and the front lane
    std::vector<Ref<Object>> aiPosHolders;  ///< where the others line up; their lanes are those of their places
    Ref<Object> coinPrefab, coinHolder;     ///< a piece of what lies along the road, and what holds all of them
    Ref<Object> smoke;                      ///< comes out of the pipe when the child drives off
    Ref<Object> uiFuelPos, fuelIndicator;
    Ref<Object> countdown, startFlag;  ///< the flag comes after the last number
    Ref<Text> gameStartText;
    Ref<Steering> steering;
    Ref<Object> hand;                    ///< holds the child's car and pulls it from lane to lane
    std::vector<Ref<Sprite>> portraits;  ///< of all drivers, on the way from start to finish
    Ref<Object> fuelEndPop, fuelPanelCoinButton, carOnFuelPop;
    Ref<Animator> carOnFuelPopAnim;
    Ref<Object> winPop;
    std::vector<Ref<Object>> winPos;
    std::vector<Ref<Animator>> guests;  ///< of the winners, who are as hungry as these
    Ref<CookieTower> cookieTower;       ///< a template
    Ref<Object> sharingHand;            ///< shows who wants to be touched
    Ref<Convoy> convoy;                 ///< of those whom it has fed on the way
    AudioClip coinCollect, carBrake, carRace, winPopSound, dailyBonus, carReset, carStop, boxAudio, countAudio, revSound;

    Ref<CookieTower> tower;               ///< on the child's car
    std::vector<Ref<RaceCar>> cars;       ///< the child's car last
    std::vector<Ref<RaceCar>> winResult;  ///< in the order in which they crossed the finish
    float speed = 0;
    bool isStopped = true;  ///< the child's car stands still: before the start and without fuel
    bool isOutOfFuel = false;
    bool isLaneChanging = false;  ///< or in the air: the child's car cannot change lanes
    bool gameComplete = false;
    int totalCookieCollected = 0;

    void started() override;
    void frame() override;
    float laneHeight(int lane) const { return (lane == 1 ? myTrack1 : myTrack2)->position().y; }

    void takeWheel();
    void buyFuelWithCoin();
    void homeButtonClick();
    void replay();
    void refuel();
    void updateCoin();

private:
    Ref<RaceCar> car() const { return cars.back(); }
    Routine displayGameStartTimer();
    Routine buyFuelWithCoinCoroutine();
    Routine celebrate();
    Routine shareTower();
    void treat(Ref<Object> guest);
    void lineUp();
    void createCoinAndRoad();
    void placeTrouble(Ref<Object> trouble, int lane);
    void travel();
    void drive();
    void steer();
    void showHand();
    void follow();
    void showProgress();
    void checkWinResult();
    void showWinners();
    void honour(Ref<RaceCar> one, Ref<Object> place);
    void runOutOfFuel();
    static Ref<Object> exhibit(Ref<RaceCar> car, Ref<Object> place, float size);
    Tween fuel;
    int place = 0;            ///< of those that the race leads through
    float standstill = 0;     ///< for so long
    float ahead = 3;          ///< of the child's car is the middle of the view
    Ref<Object> ownPlace;     ///< of the child's car among the winners
    Ref<Animator> ownDriver;  ///< there
};

}  // namespace car_race
