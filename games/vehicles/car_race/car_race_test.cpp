#include "games/vehicles/car_race/car_race.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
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
        game.waitFor([] { return SceneManagerCarRace::instance->garages->canTapOnGarageUIButton; }, 3);
    }
    static Race& startRace(Play& game) {
        waitForGarage(game);
        auto& garages = *SceneManagerCarRace::instance->garages;
        game.tap(garages.allGarages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
        game.waitFor([&] { return Race::instance && Race::instance->steering->isWorking(); }, 20);
        game.tap(Race::instance->cars.back());
        EXPECT_EQ(Race::instance->speed, 0) << "the motor roars, but the race has not begun";
        game.waitFor([&] { return !Race::instance->isStopped; }, 20);
        return *Race::instance;
    }

    /// With a finger on the car or on the road, in this lane.
    void hold(int lane = 2) {
        Vec2 road{Race::instance->cars.back()->position().x + 1, Race::instance->laneHeight(lane) + 1};
        game.press(road);
    }
    /// A cookie for somebody who is near, without letting the motor die.
    void treatRival() {
        auto& race = *Race::instance;
        for (auto& one : race.cars)
            if (float ahead = one->position().x - race.cars.back()->position().x; one->isAiCar && ahead > 0 && ahead < 10) {
                game.lift();
                game.press(one);
                return;
            }
    }
    /// After the cookies, on the road and in the sky.
    void driveOn(float seconds) {
        auto mine = Race::instance->cars.back();
        for (int steps = static_cast<int>(seconds * 5); steps > 0 && !mine->isAiCarCompleted; steps--) {
            Ref<Collectable> next;
            for (auto& one : game.all<Collectable>()) {
                float ahead = one->position().x - mine->position().x;
                if (ahead > 1 && ahead < 12 && (!next || one->position().x < next->position().x)) next = one;
            }
            if (steps % 40 == 0) treatRival();
            if (next) game.moveTo(Vec2{mine->position().x + 2, next->position().y});
            game.wait(0.2f);
        }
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
    game.tap(garages.allGarages.at(other)->object().child("Buttons/Play"));
    EXPECT_FALSE(garages.selectedCar) << "it would be one of the garage that goes";
    child.waitForGarage();
    EXPECT_EQ(garages.selectedGarageId, other);
    game.tap(garages.allGarages.at(other)->next);
    game.wait(1);

    auto& race = child.startRace();
    auto mine = race.cars.back();
    EXPECT_EQ(Ref<Object>(mine), garages.allGarages.at(other)->cars.at(1));
    EXPECT_EQ(race.cars.size(), 4u);
    child.hold();
    child.driveOn(20);
    EXPECT_GT(mine->position().x, 120);
    EXPECT_GT(race.totalCookieCollected, 12);
    EXPECT_GT(race.tower->top().y, 1) << "they are piled up";
    child.driveOn(120);
    EXPECT_EQ(race.winResult, std::vector{mine}) << "who drives on wins";
    game.wait(3);
    EXPECT_EQ(race.speed, 0) << "a finger that stays there drives no further";
    game.lift();
    EXPECT_EQ(garages.selectedGarageId, (other + 2) % 5) << "the way leads through three places";
    game.waitFor([&] { return race.gameComplete; }, 40);
    touchAll(game, 1.2f);
    game.waitFor([&] { return race.tower->isEmpty(); }, 5);
    game.waitFor("MiniGame");
}

TEST(CarRace, TheOthersWaitForASlowChild) {
    Child child;
    auto& race = child.startRace();
    auto& game = child.game;
    auto mine = race.cars.back();
    for (auto& one : race.cars) one->setPosition({finish - (one->isAiCar ? 5 : 45), one->position().y});
    game.waitFor([&] { return race.winResult.size() == 3; }, 5);
    game.wait(5);
    EXPECT_FALSE(race.gameComplete) << "nobody is honoured before the child has arrived";
    child.hold();
    game.waitFor([&] { return race.gameComplete; }, 15);
    game.lift();
    EXPECT_EQ(race.winResult.at(3), mine);
    game.wait(2);
    EXPECT_TRUE(race.winPos.at(3)->getBelow<Animator>()) << "the fourth has a place of its own";
    game.waitFor("MiniGame");
}

TEST(CarRace, AnEmptyTankWaitsForTheChild) {
    Child child;
    auto& race = child.startRace();
    auto& game = child.game;
    game.waitFor([&] { return race.isOutOfFuel; }, 20.5f);
    EXPECT_FALSE(race.hand->isShown()) << "it would hold a car that does not drive now";
    auto other = race.cars.front();
    float place = other->position().x;
    child.hold();
    game.wait(5);
    game.lift();
    EXPECT_EQ(other->position().x, place) << "nobody drives on without the child";
    EXPECT_EQ(race.speed, 0);
    game.tap(race.fuelPanelCoinButton);
    game.waitFor([&] { return !race.isStopped; }, 4);
    child.hold();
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
        child.hold(1);
        child.game.wait(0.1f);
        child.game.lift();
        child.game.wait(0.8f);
        EXPECT_EQ(mine->laneNo, canChange ? 1 : 2);
        if (canChange) {
            other->setPosition({-100, 0});
            child.hold(2);
            child.game.wait(0.1f);
            child.game.lift();
            child.game.wait(0.8f);
        }
    }
}

TEST(CarRace, BalloonsCarryACarThatIsChangingLanesWhereTheFingerIs) {
    Child child;
    auto& race = child.startRace();
    auto mine = race.cars.back();
    child.hold(1);
    child.game.wait(0.1f);
    mine->setPosition({child.game.first<Lift>()->position().x, mine->position().y});
    child.game.waitFor([&] { return mine->isFloating; }, 2);
    for (float height : {1.5f, -1.f, 1.5f}) {
        child.game.moveTo(Vec2{mine->position().x, height});
        child.game.wait(1.2f);
        EXPECT_NEAR(mine->position().y, height - 1, 0.4f);
    }
    child.game.waitFor([&] { return !race.isLaneChanging; }, 3);
    EXPECT_NEAR(mine->position().y, race.laneHeight(1), 0.1f);
    child.game.lift();
}

TEST(CarRace, WhoIsFedComesAlongWhereTheCarHasGone) {
    Child child;
    auto& race = child.startRace();
    auto mine = race.cars.back();
    for (auto& one : race.cars)
        if (one != mine) one->setOn(false), one->setPosition({-100, 0});
    child.hold();
    child.game.waitFor([&] { return race.convoy->length() > 0; }, 10);
    child.game.wait(1.5f);  // until both are down again
    auto rider = race.convoy->object().child(0);
    EXPECT_NEAR(rider->position().y, race.laneHeight(2), 0.01f);
    child.game.moveTo(Vec2{mine->position().x, race.laneHeight(1) + 1});
    child.game.waitFor([&] { return mine->laneNo == 1; }, 2);
    child.game.wait(0.1f);
    EXPECT_NEAR(rider->position().y, race.laneHeight(2), 0.01f) << "it follows later";
    child.game.waitFor([&] { return std::abs(rider->position().y - race.laneHeight(1)) < 0.01f; }, 3);
    child.game.lift();
}

TEST(CarRace, LeadsHomeOrBackToTheGarages) {
    Child child;
    auto& game = child.game;
    auto& race = child.startRace();
    for (auto& one : race.cars) one->setPosition({finish + 1, one->position().y});
    game.waitFor([&] { return race.gameComplete; }, 1);
    EXPECT_EQ(race.winResult.size(), 4u);
    game.waitFor([&] { return race.winPop->isShown(); }, 2);
    game.tap(race.winPop->child("Again"));
    game.waitFor([] { return !SceneManagerCarRace::instance->myCar && !GameManager::instance->disableClickOnScreen; }, 10);
    game.waitFor([] { return !GameManager::instance->loadingCanvas->isShown(); }, 1);
    auto& second = Child::startRace(game);
    for (auto& one : second.cars) one->setPosition({finish + 1, one->position().y});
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
        EXPECT_EQ(racer->object().child("Wheel2")->get<Sprite>()->picture, CarDecorations::instance->allWheelSprites.at(5));
    }
}

TEST(CarRaceAtRandom, AnyChildCanPlayIt) { childPlays("CarRace", 600); }

}  // namespace car_race
