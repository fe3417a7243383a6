#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "games/vehicles/car_row.h"
#include "games/vehicles/messy_car/car_wash.h"
#include "games/vehicles/messy_car/mess_makers.h"

namespace messy_car {

/// A car of the row. Dirt sticks to its body, its wheels and, for a moment, to the driver's face.
class MessyCar_SelectedCar : public Component {
public:
    COMPONENT(MessyCar_SelectedCar, Component, dirt, faceTemplate)
    Ref<Object> dirt, faceTemplate;          ///< templates
    Ref<Object> body, wheel1, wheel2, face;  ///< the parts that can be tapped
    Ref<Animator> driver;
    bool followCam = false;

    void created() override;
    static Ref<Object> messOn(Ref<Object> part) { return part->child("Dirt/Mess"); }
    static void clean(Ref<Object> part);
    void wipeFace();

private:
    Ref<Object> letGetDirty(const std::string& part);
};

/// A part of the car that can be tapped.
class MessyCar_Interact : public Component {
public:
    COMPONENT(MessyCar_Interact, Component)
    void pressed() override;
};

enum class MessyCarMode { ZOO, CITY, GARAGE };

/// The child picks a car, drives it from place to place, lets all kinds of creatures and toys dirty it, and has it washed.
class MessyCar_Manager : public MiniGameManager {
public:
    MANAGER(MessyCar_Manager, MiniGameManager, row, carTarget, itemsPanels, zooItems, cityItems, garageItems, nextButton,
            prevButton, homeButton, signs, tray, floorSplashParent, wash, fans, balloons, handTutorialPrefab, carMoveAudio,
            hornAudio)
    OPERATIONS(MessyCar_Manager, CarPlayBtn, OnNextButtonClicked, OnPrevButtonClicked, HomeBtnClick, OnItemSelection)

    Ref<CarRow> row;
    Ref<MessyCar_SelectedCar> selectedCar;

    // The three places, in the order of their modes
    std::vector<Ref<Object>> carTarget, itemsPanels;
    std::vector<Ref<MessMaker>> zooItems, cityItems, garageItems;
    std::vector<Picture> signs;  ///< of the places, for the buttons that lead there
    Ref<Object> tray;            ///< below the panels
    Ref<Object> nextButton, prevButton;
    Ref<Object> homeButton;  ///< starts the wash
    MessyCarMode currentMode = MessyCarMode::ZOO;
    int currItemIndex = -1;
    Ref<MessMaker> currItem;

    Ref<Object> floorSplashParent;
    Ref<CarWash> wash;
    Ref<Object> fans;      ///< come to see the clean car
    Ref<Object> balloons;  ///< a template: what they tie to it
    Ref<Object> handTutorialPrefab;
    AudioClip carMoveAudio, hornAudio;
    bool isActionPlaying = false;  ///< one thing at a time: a mess or a drive
    int splashCounter = 330;       ///< later messes lie on top

    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;

    void CarPlayBtn();
    void OnNextButtonClicked() { driveOn(1); }
    void OnPrevButtonClicked() { driveOn(-1); }
    void HomeBtnClick();
    void OnItemSelection(int index);
    void CarTouchPosition(Vec2 place, Ref<Object> part);
    void messMade();

    /// The view leads the car by so much, to leave room for those who make a mess.
    void lookAhead(float distance);
    void welcomeCleanCar();
    void OnGameEnd();

private:
    int place() const { return static_cast<int>(currentMode); }
    const std::vector<Ref<MessMaker>>& items() const;
    Routine firstDrive();
    void driveOn(int by);
    Routine drive(int to);
    void arrive();
    void leaveStage();
    void showSigns();
    void pointAt(Vec2 spot);
    void removeHand();
    Routine lapOfHonour();
    HelpingHand::Move nextMove() override;

    Ref<Object> handTutorial;
    bool canDriveOn = false;
    int messes = 0;  ///< made at this place
    float ahead = 0;
};

}  // namespace messy_car
