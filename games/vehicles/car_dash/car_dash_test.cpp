#include "games/vehicles/car_dash/car_dash.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace car_dash {

/// A child at the game.
struct Child {
    Play game{"CarDash"};

    CarControllerHillClimbing& takeCar() {
        auto& garages = *game.first<Garages>();
        game.waitFor([&] { return garages.canTapOnGarageUI_Button; }, 3);
        game.tap(garages.allGarages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
        game.waitFor([] { return HillClimbingController::instance && HillClimbingController::instance->canPlay; }, 5);
        return *HillClimbingController::instance->carController;
    }
};

TEST(CarDash, PlaysToItsReward) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    game.press(HillClimbingController::instance->_leftArrowButton);
    game.wait(3);
    game.lift();
    EXPECT_GT(car.position().x, -9) << "there is no road behind the garage";
    game.press(HillClimbingController::instance->_rightArrowButton);
    game.waitFor([] { return !HillClimbingController::instance->canPlay; }, 90);
    game.lift();
    game.waitFor("MiniGame");
}

}  // namespace car_dash
