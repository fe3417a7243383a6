#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/people/made_person.h"
#include "engine/animator.h"
#include "games/vehicles/car_line/car.h"
#include "games/vehicles/car_line/road.h"
#include "games/vehicles/on_road.h"

namespace car_line {

/// Ground whose top carries cars. Roads join it.
class Ground : public Component {
public:
    COMPONENT(Ground, Component)
};

/// Where all things of a level stand; for each of its three cars one entry.
class LevelPlaces : public Component {
public:
    COMPONENT(LevelPlaces, Component, carPlaces, flagPlaces, collectablePlaces, guestPlaces)
    std::vector<Ref<Object>> carPlaces, flagPlaces;
    std::vector<Ref<Object>> collectablePlaces;  ///< below each the places of what the car collects,
    std::vector<Ref<Object>> guestPlaces;        ///< and of those who wait for it
};

/// What a car meets on its way: things to collect, which it drives through, and the flag at the end.
class Goal : public OnRoad<Car> {
public:
    COMPONENT(Goal, Component, isFlag)
    bool isFlag = false;

protected:
    void meet(Car& car) override;
};

/// Water that a car falls into: it sinks.
class DeepWater : public OnRoad<Car> {
public:
    COMPONENT(DeepWater, Component, splash, waterSound)
    Ref<Object> splash;  ///< a template: the splash
    AudioClip waterSound;

protected:
    void meet(Car& car) override;
};

/// What the car has brought, for the child to hand out.
class Delivery : public Drag {
public:
    COMPONENT(Delivery, Drag)
    void pressed() override;
    void released() override;
    void pulse();

private:
    void arrivedHome() override;
};

/// Somebody who waits for one of these things, and takes any of them.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, thoughtBubble, present, joys, joySound, soundDelay)
    Ref<Object> thoughtBubble;
    Ref<Object> present;            ///< the same thing in its hand
    std::vector<std::string> joys;  ///< how it is glad
    AudioClip joySound;
    float soundDelay = 0;
    bool hasGift = false;

    void takeGift();
};

/// A child who is dressed anew each time.
class RandomOutfit : public Component {
public:
    COMPONENT(RandomOutfit, Component)
    void started() override {
        auto child = get<MadePerson>();
        child->becomePasserBy();
        for (auto grownUps : {PersonPart::beard, PersonPart::tattoo}) child->changeSprite(grownUps, 0);
    }
};

/// Three cars, one after another: the child draws a road to the flag, the car drives over it and collects what floats above
/// it, and the child hands that out to those who wait behind the flag.
class CarLineGame : public MiniGameManager {
public:
    MANAGER(CarLineGame, MiniGameManager, levels, allCars, flag, playButton, resetButton, pen, drawingHand, collectableSound,
            flagSound, moveSound, cameraMoveSound, resetSound)
    OPERATIONS(CarLineGame, drive, resetGame)
    std::vector<Ref<LevelPlaces>> levels;  ///< templates, as are the cars
    std::vector<Ref<Car>> allCars;
    Ref<Object> flag;
    Ref<Object> resetButton;
    Ref<RoadPen> pen;
    Ref<Animator> playButton;
    Ref<SlidingHand> drawingHand;  ///< shows how to draw
    AudioClip collectableSound, flagSound, moveSound, cameraMoveSound, resetSound;

    int levelNumber = 0;
    std::vector<Ref<Car>> cars;
    Ref<Car> currentCar;  ///< whose turn it is
    int onBoard = 0;      ///< things that it has collected
    bool canDraw = false;

    void started() override;
    void drive();
    /// The road is gone, and the car back at its start.
    void resetGame();
    void roadBegun();
    void collect(Ref<Object> thing);
    void reachFlag(Ref<Object> flag);
    std::string mistakeInScene() const override;

private:
    void comeNearer();
    void layOutLevel();
    Routine play();
    Routine driveToGuests();
    Routine handOutOne();
    Routine moveCamera();
    void showHowToDraw();
    void letDraw(bool isAllowed);
    void removeRoads();

    HelpingHand::Move nextMove() override;

    std::vector<Ref<Object>> flags, collectables;
    std::vector<Ref<Guest>> guests;  ///< three for each car
    Ref<Delivery> delivered;         ///< what the child hands out now
    Call attempt, hint;
    bool isAtFlag = false;
};

}  // namespace car_line
