#include "games/vehicles/car_race/car_race.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace car_race {

/// A child at the game.
struct Child {
    Play game{"CarRace"};
    Garages& garages = *game.first<Garages>();

    void waitForGarage() { waitForGarage(game); }
    Race& startRace() { return startRace(game); }

    static void waitForGarage(Play& game) {
        game.waitFor([] { return CarRaceGame::instance->garages->canTapGarage; }, 3);
    }
    static Race& startRace(Play& game) {
        waitForGarage(game);
        auto& garages = *CarRaceGame::instance->garages;
        game.tap(garages.garages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
        game.waitFor([&] { return Race::instance && !Race::instance->isStopped; }, 20);
        return *Race::instance;
    }
};

TEST(CarRace, PlaysToItsReward) {
    Child child;
    auto& [game, garages] = child;
    child.waitForGarage();
    int other = (garages.selectedGarageId + 1) % 5;
    game.tap(garages.garageButtons->child(other));
    game.tap(garages.garageButtons->child((other + 1) % 5));  // impatient: it still turns
    game.wait(0.85f);
    game.tap(garages.garages.at(other)->object().child("Buttons/Play"));
    EXPECT_FALSE(garages.selectedCar) << "it would be one of the garage that goes";
    child.waitForGarage();
    EXPECT_EQ(garages.selectedGarageId, other);
    game.tap(garages.garages.at(other)->next);
    game.wait(1);

    auto& race = child.startRace();
    auto mine = race.cars.back();
    EXPECT_EQ(Ref<Object>(mine), garages.garages.at(other)->cars.at(1));
    EXPECT_EQ(race.cars.size(), 4u);
    game.press(race.speedButton);
    game.wait(20);
    EXPECT_GT(mine->position().x, 120);
    EXPECT_GT(race.totalCookieCollected, 5);
    game.lift();
    game.tap(race.laneChangeButton);
    game.press(race.speedButton);
    game.waitFor([&] { return mine->isAiCarCompleted; }, 120);
    game.lift();
    game.waitFor([&] { return race.gameComplete; }, 40);
    game.waitFor("MiniGame");
}

TEST(CarRace, TheOthersWaitForASlowChild) {
    Child child;
    auto& race = child.startRace();
    auto& game = child.game;
    auto mine = race.cars.back();
    for (auto& one : race.cars) one->setPosition({one->isAiCar ? 700.f : 660.f, one->position().y});
    game.waitFor([&] { return race.winResult.size() == 3; }, 5);
    game.wait(5);
    EXPECT_FALSE(race.gameComplete) << "nobody is honoured before the child has arrived";
    game.press(race.speedButton);
    game.waitFor([&] { return race.gameComplete; }, 15);
    game.lift();
    EXPECT_EQ(race.winResult.at(3), mine);
    game.wait(2);
    EXPECT_TRUE(race.winPlaces.at(3)->getBelow<Animator>()) << "the fourth has a place of its own";
    game.waitFor("MiniGame");
}

TEST(CarRace, AnEmptyTankWaitsForTheChild) {
    Child child;
    auto& race = child.startRace();
    auto& game = child.game;
    game.waitFor([&] { return race.isOutOfFuel; }, 20.5f);
    EXPECT_FALSE(race.handRef1->isShown()) << "it would point at a pedal that does nothing now";
    auto other = race.cars.front();
    float place = other->position().x;
    game.press(race.speedButton->position());
    game.wait(5);
    game.lift();
    EXPECT_EQ(other->position().x, place) << "nobody drives on without the child";
    EXPECT_EQ(race.speed, 0);
    game.tap(race.fuelPanelCoinButton);
    game.waitFor([&] { return !race.isStopped; }, 4);
    game.press(race.speedButton);
    game.wait(1);
    EXPECT_GT(race.speed, 5);
    game.lift();
}

TEST(CarRace, OnlyAFreeLaneIsTaken) {
    struct {
        float ahead;
        int lane;
        bool isBlocked, canChange;
    } cases[]{{5, 2, true, true},   {6, 2, false, true},   {-3, 2, false, true},
              {5, 1, false, false}, {-5, 1, false, false}, {6, 1, false, true}};
    Child child;
    auto& race = child.startRace();
    auto mine = race.cars.back(), other = race.cars.front();
    for (auto& one : race.cars)
        if (one != mine) one->setOn(false), one->setPosition({-100, 0});
    for (auto& [ahead, lane, isBlocked, canChange] : cases) {
        other->laneNo = lane;
        other->setPosition(mine->position() + Vec2{ahead, 0});
        EXPECT_EQ(mine->isBlocked(), isBlocked) << ahead << " ahead in lane " << lane;
        EXPECT_EQ(mine->canChangeLane(), canChange) << ahead << " ahead in lane " << lane;
        child.game.tap(race.laneChangeButton);
        child.game.wait(0.6f);
        EXPECT_EQ(mine->laneNo, canChange ? 1 : 2);
        if (canChange) {
            other->setPosition({-100, 0});
            child.game.tap(race.laneChangeButton);
            child.game.wait(0.6f);
        }
    }
}

TEST(CarRace, LeadsHomeOrBackToTheGarages) {
    Child child;
    auto& game = child.game;
    auto& race = child.startRace();
    for (auto& one : race.cars) one->setPosition({706, one->position().y});
    game.waitFor([&] { return race.gameComplete; }, 1);
    EXPECT_EQ(race.winResult.size(), 4u);
    game.waitFor([&] { return race.winPop->isShown(); }, 2);
    game.tap(race.winPop->child("Again"));
    game.waitFor([] { return !CarRaceGame::instance->myCar && !GameManager::instance->worldLock; }, 10);
    auto& second = Child::startRace(game);
    for (auto& one : second.cars) one->setPosition({706, one->position().y});
    game.waitFor([&] { return second.winPop->isShown(); }, 3);
    game.tap(second.winPop->child("Home"));
    game.waitFor("0_HomeScreen", 10);
}

TEST(CarRace, TheCarsWearWhatTheChildGaveThem) {
    Play game("CarRace", [] {
        CarRecord decorated;
        decorated.carDatas.propsId = 4;
        decorated.carDatas.wheelId = 5;
        for (int carId = 1; carId <= 14; carId++) CarFiles::writeFile(CarFiles::folder(), decorated, carId);
    });
    for (auto& racer : Child::startRace(game).cars) {
        EXPECT_TRUE(racer->object().child("Tail/Props"));
        EXPECT_EQ(racer->object().child("Wheel2")->get<Sprite>()->picture, CarDecorations::instance->wheelPictures.at(5));
    }
}

TEST(CarRaceAtRandom, AnyChildCanPlayIt) { childPlays("CarRace", 600); }

}  // namespace car_race
