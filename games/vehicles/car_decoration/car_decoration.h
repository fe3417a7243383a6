#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/kept.h"
#include "games/vehicles/car_decoration/station.h"
#include "games/vehicles/garages.h"

namespace car_decoration {

/// The child picks a car, and a crane carries it through the workshop: wash, paint, wheels, stickers, props. There is no end;
/// the car stays as it was left.
class CarDecorationGame : public MiniGameManager, public Kept {
public:
    MANAGER(CarDecorationGame, MiniGameManager, garages, crane, stops, stations, signs, nextButton, previousButton, carWashButton,
            carDashButton, resetButton, liftSound)
    OPERATIONS(CarDecorationGame, takeIn, goOn, goBack, goToWash, goDriving, reset)
    enum Level { wash, colour, wheels, stickers, props };
    Ref<Garages> garages;
    Ref<Object> crane;
    // By `Level`
    std::vector<Ref<Object>> stops;
    std::vector<Ref<Station>> stations;
    std::vector<Picture> signs;  ///< for the buttons that lead there
    Ref<Object> nextButton, previousButton, carWashButton, carDashButton, resetButton;
    AudioClip liftSound;
    Ref<DecoratedCar> car;
    int atStation = wash;
    bool isOnItsWay = false;

    void takeIn();
    void goOn() { transitTo(atStation + 1, 1); }
    void goBack() { transitTo(atStation - 1, 1); }
    void goToWash();
    void goDriving();
    /// All that the child has made would be gone: the first tap only lights the button up.
    void reset();
    void carIsClean();
    // The way on is closed while the car floats.
    void openWayOn() { lead(nextButton, colour); }
    void closeWayOn() { nextButton->hide(); }

    void started() override;
    void frame() override;
    void keep() override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine driveToWorkshop();
    Routine carry(int to, float speed);
    Routine travel(int to, float speed);
    void transitTo(int level, float speed);
    void arrive();
    void showWays();
    void hideWays();
    void lead(Ref<Object> button, int to);
    void disarmReset();
    void light(Ref<Object> button, bool isLit);
    bool isFollowing = false, isResetArmed = false;
    Call resetCall;
    uint64_t resetTappedAt = 0;  ///< the frame
};

/// Whoever sits in the car honks and giggles when tapped.
class DriverTap : public Component {
public:
    COMPONENT(DriverTap, Component)
    void pressed() override;
};

}  // namespace car_decoration
