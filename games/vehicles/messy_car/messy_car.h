#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "engine/animator.h"
#include "games/vehicles/car_row.h"
#include "games/vehicles/messy_car/car_wash.h"
#include "games/vehicles/messy_car/mess_makers.h"

namespace messy_car {

/// A car of the row. Once it is chosen, dirt sticks to its body, its wheels and, for a moment, to the driver's face.
class Car : public Component {
public:
    COMPONENT(Car, Component, dirt, faceTemplate)
    Ref<Object> dirt, faceTemplate;
    Ref<Object> body, wheel1, wheel2, face;  ///< the parts that can be tapped
    Ref<Animator> driver;
    bool isFollowed = false;

    void created() override { driver = object().child("Driver")->get<Animator>(); }
    /// In the row nobody taps its parts: there a tap means the whole car.
    void letGetDirty();
    static Ref<Object> messOn(Ref<Object> part) { return part->child("Dirt/Mess"); }
    static void clean(Ref<Object> part);
    void wipeFace();

private:
    Ref<Object> dirtyPart(const std::string& name);
};

/// A part of the car that can be tapped.
class CarPart : public Component {
public:
    COMPONENT(CarPart, Component)
    void pressed() override;
};

enum class Location { zoo, city, garage };

/// The child picks a car, drives it from place to place, lets all kinds of creatures and toys dirty it, and has it washed.
class MessyCarGame : public MiniGameManager {
public:
    MANAGER(MessyCarGame, MiniGameManager, row, stops, panels, zooMakers, cityMakers, garageMakers, nextButton, previousButton,
            washButton, signs, tray, floor, wash, fans, roomyPlaces, balloons, handTemplate, motorSound, hornSound)
    OPERATIONS(MessyCarGame, takeCar, goOn, goBack, startWash, chooseMaker)

    Ref<CarRow> row;
    Ref<Car> car;

    // The three places, in the order of their modes
    std::vector<Ref<Object>> stops, panels;
    std::vector<Ref<MessMaker>> zooMakers, cityMakers, garageMakers;
    std::vector<Picture> signs;  ///< of the places, for the buttons that lead there
    Ref<Object> tray;            ///< below the panels
    Ref<Object> nextButton, previousButton;
    Ref<Object> washButton;  ///< starts the wash
    Location location = Location::zoo;
    Ref<MessMaker> maker;

    Ref<Object> floor;
    Ref<CarWash> wash;
    Ref<Object> fans;               ///< come to see the clean car
    std::vector<Vec2> roomyPlaces;  ///< where they stand on a phone, larger and all beside the car
    Ref<Object> balloons;           ///< a template: what they tie to it
    Ref<Object> handTemplate;
    AudioClip motorSound, hornSound;
    bool isBusy = false;  ///< one thing at a time: a mess or a drive
    int topMess = 330;    ///< later messes lie on top

    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;

    void takeCar();
    void goOn() { driveOn(1); }
    void goBack() { driveOn(-1); }
    void startWash();
    void chooseMaker(int index);
    void touchCar(Vec2 place, Ref<Object> part);
    void messMade();

    void welcomeCleanCar();

private:
    int place() const { return static_cast<int>(location); }
    const std::vector<Ref<MessMaker>>& makers() const;
    Routine firstDrive();
    void driveOn(int by);
    Routine drive(int to);
    /// The view leads the car by so much, to leave room for those who make a mess.
    void lookAhead(float distance);
    void arrive();
    void leaveStage();
    void showSigns();
    void pointAt(Vec2 spot);
    void removeHand();
    HelpingHand::Move nextMove() override;

    BareSpot rubFrom, rubTo;
    Ref<Object> shownHand;
    bool canDriveOn = false;
    int makerIndex = -1;
    bool isMakerNew = false;  ///< who was chosen last has not made a mess yet
    int messes = 0;           ///< made at this place
    float ahead = 0;
};

}  // namespace messy_car
