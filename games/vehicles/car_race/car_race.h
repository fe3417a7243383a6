#pragma once
#include "core/drag/held.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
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
    MANAGER(CarRaceGame, MiniGameManager, garages, startPlace, raceView, drivers)
    OPERATIONS(CarRaceGame, enterRace)
    Ref<Garages> garages;
    Ref<Object> startPlace, raceView;
    std::vector<Picture> drivers;  ///< by the numbers of their cars
    Ref<RaceCar> myCar;
    Ref<Journey> journey;  ///< through the places of the next garages

    void started() override;
    void enterRace();
    /// All other cars, in any order.
    std::vector<Ref<Object>> otherCars() const;
    void endAt(Vec2 middle);
    std::string mistakeInScene() const override;

private:
    void planJourney();
    Routine rollOut();
};

/// A race on two lanes against three others. The child holds the pedal, changes lanes and collects cookies.
class Race : public Manager {
public:
    MANAGER(Race, Manager, backLane, frontLane, startPlaces, pieceTemplate, track, smoke, cookieSign, gauge, needle, cookieCount,
            countdown, startFlag, countdownText, allCookies, pedal, laneButton, arrowUp, arrowDown, pedalHand, laneHand,
            portraits, emptyTank, refillButton, thirstyCar, filling, podium, winPlaces, cookieSound, brakeSound, cheer,
            fillingSound, engineDies, holeSound, knockSound, countSound)
    OPERATIONS(Race, changeLane, buyFuel, goHome, replay)
    Ref<Object> backLane, frontLane;       ///< the heights of the back lane and the front lane
    std::vector<Ref<Object>> startPlaces;  ///< where the others line up; their lanes are those of their places
    Ref<Object> pieceTemplate, track;      ///< a piece of what lies along the road, and what holds all of them
    Ref<Object> smoke;                     ///< comes out of the pipe when the child drives off
    Ref<Object> cookieSign, gauge, needle;
    Ref<Object> countdown, startFlag;  ///< the flag comes after the last number
    Ref<Text> cookieCount, countdownText, allCookies;
    Ref<Object> pedal, laneButton, arrowUp, arrowDown, pedalHand, laneHand;
    std::vector<Ref<Sprite>> portraits;  ///< of all drivers, on the way from start to finish
    Ref<Object> emptyTank, refillButton, thirstyCar;
    Ref<Animator> filling;
    Ref<Object> podium;
    std::vector<Ref<Object>> winPlaces;  ///< the race is over when there is a car for each
    AudioClip cookieSound, brakeSound, cheer, fillingSound, engineDies, holeSound, knockSound, countSound;

    std::vector<Ref<RaceCar>> cars;     ///< the child's car last
    std::vector<Ref<RaceCar>> arrived;  ///< in the order in which they crossed the finish
    float speed = 0;
    bool isStopped = true;  ///< nobody drives: before the start, and while the child has no fuel
    bool isLaneChanging = false;
    bool isOver = false;
    int cookies = 0;

    void started() override;
    void frame() override;
    float laneHeight(int lane) const { return (lane == 1 ? backLane : frontLane)->position().y; }

    void pressPedal();
    void changeLane();
    void buyFuel();
    void goHome();
    void replay();
    void refuel();
    void countCookie();

private:
    Ref<RaceCar> car() const { return cars.back(); }
    /// For the child: it has arrived, or three others have.
    bool hasEnded() const { return isOver || car()->hasArrived; }
    Routine countDown();
    Routine fillUp();
    Routine award();
    void lineUp();
    void layTrack();
    void placeTrouble(Ref<Object> trouble, int cookieLane);
    void followPedal();
    void remindOfPedal();
    void soundEngine();
    void showProgress();
    void noteArrivals();
    void showWinners();
    void endDrive();
    void runOutOfFuel();
    void hideHands();
    static void exhibit(Ref<RaceCar> car, Ref<Object> place, float size);
    Tween fuel;
    float standstill = 0;  ///< of the child's car, for so many seconds
    /// From the child's car to the middle of the view: on the way, and when it waits for those who arrive later.
    static constexpr float lead = 3, lookBack = -2.2f;
    float ahead = lead;
    Ref<Object> cheeredPlace;
};

/// Drives as long as it is held.
class SpeedPedal : public Component {
public:
    COMPONENT(SpeedPedal, Component, normal, down)
    Ref<Object> normal, down;  ///< how it looks
    Held held;
    void pressed() override { presses++; }
    void released() override { presses--; }
    void frame() override;
    bool isToBeHeld() const override { return true; }

private:
    int presses = 0;
};

}  // namespace car_race
