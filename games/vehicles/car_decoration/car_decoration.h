#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "games/vehicles/car_decoration/station.h"
#include "games/vehicles/garages.h"

namespace car_decoration {

/// The child picks a car, and a crane carries it through the workshop: wash, paint, wheels, stickers, props. There is no end;
/// the car stays as it was left.
class CarDecorationGame : public MiniGameManager {
public:
    MANAGER(CarDecorationGame, MiniGameManager, garages, crane, craneStayPlaces, allLevelUI, signs, nextButton, previousButton,
            carWashButton, carDashButton, resetButton, carLiftSounds)
    OPERATIONS(CarDecorationGame, onCarSelect, onNextSideButtonClick, onPreviousSideButtonClick, onCarWashButtonClick,
               onCarDashButtonClick, onResetButtonClick)
    enum Level { wash, colour, wheels, stickers, props };
    Ref<Garages> garages;
    Ref<Object> crane;
    // By `Level`
    std::vector<Ref<Object>> craneStayPlaces;
    std::vector<Ref<Station>> allLevelUI;
    std::vector<Picture> signs;  ///< for the buttons that lead there
    Ref<Object> nextButton, previousButton, carWashButton, carDashButton, resetButton;
    AudioClip carLiftSounds;
    Ref<DecoratedCar> finalSelectedCar;
    int currentLevelIndex = wash;
    bool isOnItsWay = false;

    void onCarSelect();
    void onNextSideButtonClick() { transitTo(currentLevelIndex + 1, 1); }
    void onPreviousSideButtonClick() { transitTo(currentLevelIndex - 1, 1); }
    void onCarWashButtonClick();
    void onCarDashButtonClick();
    /// All that the child has made would be gone: the first tap only lights the button up.
    void onResetButtonClick();
    void onCarWashComplete();
    // The way on is closed while the car floats.
    void appearNextButtonForCarWash() { lead(nextButton, colour); }
    void disappearNextButtonForCarWash() { nextButton->hide(); }

    void started() override;
    void frame() override;
    void disabled() override { save(); }
    void appPaused(bool isPaused) override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine driveToWorkshop();
    Routine carry(int to, float speed);
    Routine travel(int to, float speed);
    void transitTo(int level, float speed);
    void arrive();
    void appearUI();
    void disappearUI();
    void lead(Ref<Object> button, int to);
    void save() const;
    void disarmReset();
    void light(Ref<Object> button, bool isLit);
    bool followCam = false, isResetArmed = false;
    Call resetCall;
};

/// Whoever sits in the car honks and giggles when tapped.
class DriverTap : public Component {
public:
    COMPONENT(DriverTap, Component)
    void pressed() override;
};

}  // namespace car_decoration
