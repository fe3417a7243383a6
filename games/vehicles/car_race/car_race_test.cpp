#include "games/vehicles/car_race/car_race.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/play.h"

namespace car_race {

static void waitForGarage(Play& game) {
    game.waitFor([] { return CarRaceGame::instance->garages->isReady; }, 3);
}

/// With the car that stands in the middle.
static void chooseCar(Play& game) {
    waitForGarage(game);
    auto& garages = *CarRaceGame::instance->garages;
    game.tap(garages.garages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
}

static Race& startRace(Play& game) {
    chooseCar(game);
    game.waitFor([] { return !Race::instance->isStopped; }, 20);
    return *Race::instance;
}

TEST(CarRace, PlaysToItsReward) {
    Play game("CarRace");
    auto& garages = *game.first<Garages>();
    waitForGarage(game);
    int other = (garages.selectedGarageId + 1) % 5;
    game.tap(garages.garageButtons->child(other));
    game.tap(garages.garageButtons->child((other + 1) % 5));  // impatient: it still turns
    game.wait(0.85f);
    game.tap(garages.garages.at(other)->object().child("Buttons/Play"));
    EXPECT_FALSE(garages.selectedCar) << "it would be one of the garage that goes";
    waitForGarage(game);
    EXPECT_EQ(garages.selectedGarageId, other);
    game.tap(garages.garages.at(other)->next);
    game.wait(1);

    auto& race = startRace(game);
    auto mine = race.cars.back();
    EXPECT_EQ(Ref<Object>(mine), garages.garages.at(other)->cars.at(1));
    EXPECT_EQ(race.cars.size(), 4u);
    game.press(race.pedal);
    game.wait(20);
    EXPECT_GT(mine->position().x, 120);
    EXPECT_GT(race.cookies, 5);
    game.lift();
    game.tap(race.laneButton);
    game.press(race.pedal);
    game.waitFor([&] { return race.isOver; }, 120);
    game.lift();
    game.waitFor("MiniGame");
}

TEST(CarRace, TheChosenCarStaysInViewUntilTheRaceBegins) {
    Play game("CarRace");
    chooseCar(game);
    constexpr Vec2 nose{2.5f, 1};
    while (!CarRaceGame::instance->raceView->isShown()) {
        game.wait(0.1f);
        EXPECT_TRUE(mainCamera()->view().holds(CarRaceGame::instance->myCar->position() + nose));
    }
}

TEST(CarRace, WhoOnlyFollowsTheCookiesMeetsHoles) {
    Play game("CarRace");
    startRace(game);
    auto holes = game.all<HoleOnRoad>();
    EXPECT_TRUE(std::ranges::any_of(holes, [](auto& hole) {
        return std::abs(hole->object().parent()->localPosition().y) < 0.1f;  // in the lane of its piece
    }));
}

TEST(CarRace, AllDriversAreSeenOnTheWayInTheirOrder) {
    Play game("CarRace");
    auto& race = startRace(game);
    for (size_t i = 0; i < race.cars.size(); i++)
        race.cars[i]->setPosition({300 - 12 * static_cast<float>(i), race.cars[i]->position().y});
    game.wait(0.1f);
    for (size_t i = 1; i < race.portraits.size(); i++)
        EXPECT_GT(race.portraits[i - 1]->position().x, race.portraits[i]->position().x + 0.4f);
}

TEST(CarRace, WhoOnlyTapsThePedalArrives) {
    Play game("CarRace");
    auto& race = startRace(game);
    auto mine = race.cars.back();
    for (int taps = 0; taps < 300 && !race.isOver && !mine->hasArrived; taps++) {
        if (race.emptyTank->isShown()) game.tap(race.refillButton), game.wait(4);
        game.press(race.pedal);
        game.wait(0.1f);
        game.lift();
        game.wait(0.7f);
    }
    EXPECT_TRUE(mine->hasArrived);
}

TEST(CarRace, ATapCountsAsHalfASecondAndNoLonger) {
    Play game("CarRace");
    auto& race = startRace(game);
    game.tap(race.pedal);
    game.wait(0.4f);
    float fastest = race.speed;
    EXPECT_GT(fastest, 2);
    game.wait(0.4f);
    EXPECT_LT(race.speed, fastest);
}

TEST(CarRace, TheOthersDriveAsFastAsTheyCanWhereverTheChildIs) {
    Play game("CarRace");
    auto& race = startRace(game);
    for (auto& hole : game.all<HoleOnRoad>()) hole->object().hide();
    float start = race.cars.front()->position().x;
    game.wait(1.8f);
    EXPECT_EQ(race.cars.front()->position().x, start) << "the child has a head start";
    for (float ahead : {-80.f, 100.f}) {
        for (int i = 0; i < 3; i++)
            race.cars[i]->setPosition({300 + ahead + 20 * static_cast<float>(i), race.cars[i]->position().y});
        race.cars.back()->setPosition({300, race.cars.back()->position().y});
        game.wait(3);
        for (int i = 0; i < 3; i++) {
            float before = race.cars[i]->position().x;
            game.wait(1);
            EXPECT_GT(race.cars[i]->position().x, before + 6.9f);
            EXPECT_LT(race.cars[i]->position().x, before + 8.2f);
        }
    }
}

TEST(CarRace, TheFirstThreeAreHonouredEvenWithoutTheChild) {
    Play game("CarRace");
    auto& race = startRace(game);
    for (auto& one : race.cars) one->setPosition({one->drivesItself ? 700.f : 660.f, one->position().y});
    game.waitFor([&] { return race.isOver; }, 9);
    EXPECT_FALSE(race.pedal->isShown()) << "there is nothing left to win";
    game.wait(1);
    for (auto& place : race.winPlaces) EXPECT_FALSE(place->children().empty());
    EXPECT_TRUE(race.cars.back()->object().isShown());
    game.waitFor("MiniGame");
}

TEST(CarRace, AnEmptyTankWaitsForTheChild) {
    Play game("CarRace");
    auto& race = startRace(game);
    game.waitFor([&] { return race.emptyTank->isShown(); }, 20.5f);
    EXPECT_FALSE(race.pedalHand->isShown()) << "it would point at a pedal that does nothing now";
    auto other = race.cars.front();
    float place = other->position().x;
    game.press(race.pedal->position());
    game.wait(5);
    game.lift();
    EXPECT_EQ(other->position().x, place) << "nobody drives on without the child";
    EXPECT_EQ(race.speed, 0);
    game.tap(race.refillButton);
    game.wait(1);
    game.press(race.pedal->position());
    game.waitFor([&] { return !race.isStopped; }, 4);
    game.wait(1);
    EXPECT_GT(race.speed, 5) << "the finger lay there already";
    game.lift();
}

TEST(CarRace, OnlyAFreeLaneIsTaken) {
    struct {
        float ahead;
        int lane;
        bool isBlocked, canChange;
    } cases[]{{7.5f, 2, true, true},   {8.5f, 2, false, true},   {-3, 2, false, true},
              {7.5f, 1, false, false}, {-7.5f, 1, false, false}, {8.5f, 1, false, true}};
    Play game("CarRace");
    auto& race = startRace(game);
    auto mine = race.cars.back(), other = race.cars.front();
    for (auto& one : race.cars)
        if (one != mine) one->setOn(false), one->setPosition({-100, 0});
    for (auto& [ahead, lane, isBlocked, canChange] : cases) {
        other->lane = lane;
        other->setPosition(mine->position() + Vec2{ahead, 0});
        EXPECT_EQ(mine->isBlocked(), isBlocked) << ahead << " ahead in lane " << lane;
        EXPECT_EQ(mine->canChangeLane(), canChange) << ahead << " ahead in lane " << lane;
        game.tap(race.laneButton);
        game.wait(0.6f);
        EXPECT_EQ(mine->lane, canChange ? 1 : 2);
        if (canChange) {
            other->setPosition({-100, 0});
            game.tap(race.laneButton);
            game.wait(0.6f);
        }
    }
}

TEST(CarRace, WhoeverIsSeenUnderTheFingerHonks) {
    Play game("CarRace");
    auto& race = startRace(game);
    auto mine = race.cars.back(), behind = race.cars.front();
    ASSERT_EQ(behind->lane, 1);
    behind->setPosition({mine->position().x + 1, behind->position().y});
    auto isGiggling = [](Ref<RaceCar> car) { return car->driver->state() == "drive_giggle"; };
    game.tap(mine->driver->get<Figure>()->faceArea().middle());
    EXPECT_TRUE(isGiggling(mine));
    EXPECT_FALSE(isGiggling(behind));
    game.tap(behind->driver->get<Figure>()->faceArea().middle());
    EXPECT_TRUE(isGiggling(behind));
}

TEST(CarRace, LeadsHomeOrBackToTheGarages) {
    Play game("CarRace");
    auto& race = startRace(game);
    for (auto& one : race.cars) one->setPosition({711, one->position().y});
    game.waitFor([&] { return race.isOver; }, 1);
    game.waitFor([&] { return race.podium->isShown(); }, 2);
    game.tap(race.podium->child("Again"));
    game.waitFor([] { return !CarRaceGame::instance->myCar && !GameManager::instance->worldLock; }, 10);
    auto& second = startRace(game);
    for (auto& one : second.cars) one->setPosition({711, one->position().y});
    game.waitFor([&] { return second.podium->isShown(); }, 3);
    game.tap(second.podium->child("Home"));
    game.waitFor("0_HomeScreen", 10);
}

TEST(CarRace, FansCheerUntilThePodiumComesAndAnswerATouch) {
    Play game("CarRace");
    auto& race = startRace(game);
    auto mine = race.cars.back();
    mine->setPosition({701, mine->position().y});
    game.press(race.pedal);
    game.waitFor([&] { return mine->hasArrived; }, 5);
    game.lift();
    game.wait(6);
    auto fans = game.all<Onlooker>();
    auto fan = *std::ranges::max_element(fans, {}, [](auto& one) { return one->position().x; });
    EXPECT_EQ(fan->get<Animator>()->state(), "happy");
    game.tap(fan);
    EXPECT_EQ(fan->get<Animator>()->state(), "giggle");
    EXPECT_FALSE(race.isOver);
}

TEST(CarRace, TheCarsWearWhatTheChildGaveThem) {
    Play game("CarRace", [] {
        for (int carId = 1; carId <= 20; carId++) CarFiles::write(CarFiles::folder(), carId, {.propsId = 4, .wheelId = 5});
    });
    for (auto& racer : startRace(game).cars) {
        EXPECT_TRUE(racer->object().child("Tail/Props"));
        EXPECT_EQ(racer->object().child("Wheel2")->get<Sprite>()->picture, CarDecorations::instance->wheelPictures.at(5));
    }
}

TEST(CarRaceAtRandom, AnyChildCanPlayIt) { childPlays("CarRace", 600); }

}  // namespace car_race
