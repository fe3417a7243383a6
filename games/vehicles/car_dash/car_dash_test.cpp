/*
 * Runs the CarDash scene and checks how garages, pedals, car, road pieces and driver answer to
 * simulated fingers and to a car put in awkward places. A drive must first be made ready:
 * Child::takeCar goes through the garages, while other tests fill CarHandOver and wait for the
 * controls themselves. After that a test presses or places something, lets game time pass and
 * reads the state through the instances of CarDashGame and DrivingControls. Those instances belong
 * to the running scene, so each pass of a loop that needs a fresh drive builds its own Play.
 */
#include "games/vehicles/car_dash/car_dash.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace car_dash {

/// A child at the game.
struct Child {
    Play game{"CarDash"};

    // Starts a drive from whichever garage is selected at the time of the call, so a test can turn
    // the garages first. The controls may not exist yet when the button is tapped, which is why
    // the condition looks at the instance before it asks for canPlay.
    Car& takeCar() {
        auto& garages = *game.first<Garages>();
        game.waitFor([&] { return garages.isReady; }, 3);
        game.tap(garages.garages.at(garages.selectedGarageId)->object().child("Buttons/Play"));
        game.waitFor([] { return DrivingControls::instance && DrivingControls::instance->canPlay; }, 5);
        return *DrivingControls::instance->car;
    }
};

TEST(CarDash, PlaysToItsReward) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    // Backwards comes first, while the car still stands near the start. Three seconds of it must
    // not bring the car beyond x = -9.
    game.press(DrivingControls::instance->leftArrow);
    game.wait(3);
    game.lift();
    EXPECT_GT(car.position().x, -9) << "there is no road behind the garage";
    game.press(DrivingControls::instance->rightArrow);
    game.wait(30);
    EXPECT_TRUE(DrivingControls::instance->canPlay) << "a drive is not over before it has begun";
    game.waitFor([] { return !DrivingControls::instance->canPlay; }, 90);
    game.lift();
    EXPECT_GT(CarDashGame::instance->stars, 20);
    game.wait(3);
    game.waitFor([&] { return car.mood->currentExpression == Expression::laughing; }, 1.5f);  // as long as the friends
    game.waitFor("MiniGame");
}

/// Small children do not hold the pedal down. What each tap has gained lasts until the next one, on hills, too.
TEST(CarDash, WhoOnlyTapsThePedalReachesTheFinish) {
    for (float pause : {0.7f, 2.9f}) {
        Child child;
        auto& game = child.game;
        child.takeCar();
        auto& controls = *DrivingControls::instance;
        // The loop ends at the finish or after 180 seconds of game time, and canPlay tells
        // afterwards which it was. One round lasts 0.1 s plus the pause: about 225 taps fit in
        // with 0.7 s, but only 60 with 2.9 s.
        for (double begin = gameSeconds(); controls.canPlay && gameSeconds() - begin < 180;) {
            game.press(controls.rightArrow);
            game.wait(0.1f);
            game.lift();
            game.wait(pause);
        }
        EXPECT_FALSE(controls.canPlay) << "a tap every " << pause << " s";
    }
}

/// One finger holds it, another comes down beside it and slides onto it; then the first one lifts, and the other.
TEST(CarDash, APedalComesUpWhenNobodyHoldsItAnyMore) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    auto& pedal = *DrivingControls::instance->rightArrow;
    // Fingers are given in screen places, the pedal's bounds in those of the world. The camera is
    // asked anew at each call, because it follows the car.
    auto onScreen = [&](Vec2 place) { return mainCamera()->toScreen(place); };
    Vec2 middle = pedal.get<Collider>()->bounds().middle();
    input::fingerDown(0, onScreen(middle));
    input::fingerDown(1, onScreen(middle - Vec2{3, 0}));
    game.wait(0.2f);
    input::fingerMoved(1, onScreen(middle));
    game.wait(1);
    EXPECT_EQ(car.direction, 1);
    input::fingerUp(0);
    game.wait(0.2f);
    input::fingerUp(1);
    game.wait(0.2f);
    // PressButton adds one finger in pressed() and takes one away in released(). The count has to
    // end at zero after two fingers, of which one slid in, or the car would go on driving with
    // nobody touching it.
    EXPECT_EQ(car.direction, 0);
}

TEST(CarDash, TheOtherPedalTakesOverAtOnce) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    game.tap(DrivingControls::instance->rightArrow);
    // The finger is up already; the direction outlasts a tap. So the left pedal has to overrule
    // what is left of the tap, and not wait for it to run out.
    EXPECT_EQ(car.direction, 1);
    game.press(DrivingControls::instance->leftArrow);
    game.wait(0.05f);
    EXPECT_EQ(car.direction, -1);
    game.lift();
}

TEST(CarDash, WhoOnlyDrivesBackwardsIsShownTheOtherPedal) {
    Child child;
    auto& game = child.game;
    child.takeCar();
    auto& controls = *DrivingControls::instance;
    game.press(controls.leftArrow);
    game.wait(5);
    // The hint may neither come too early nor stay away: not within the first 5 seconds, but
    // within the 20 after them.
    EXPECT_FALSE(controls.hint->isShown());
    game.waitFor([&] { return controls.hint->isShown(); }, 20);
    game.lift();
    game.tap(controls.rightArrow);
    EXPECT_FALSE(controls.hint->isShown());
}

TEST(CarDash, TheCarIsNeverStuckForGood) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    game.wait(1);
    car.object().setTurn(180);
    game.wait(3);
    // The remainder brings any turn into the range from -180 to 180, so 350 counts as -10 and a
    // car that has rolled over completely still passes as upright.
    EXPECT_LT(std::abs(std::remainder(car.object().turn(), 360.f)), 20) << "it rolls off its roof";

    car.setPosition({40, -30});
    game.wait(3);
    EXPECT_GT(car.position().y, -5) << "what fell off the world is back on the road";

    auto block = createObject("Block");
    block->setPosition(car.position() + Vec2{2.6f, 0.5f});
    block->add<Box>()->size = Vec2{0.5f, 1.2f};
    // The block stands 2.6 ahead of the car, so getting 5 further than here is possible only
    // beyond it.
    float before = car.position().x;
    game.press(DrivingControls::instance->rightArrow);
    game.wait(12);
    EXPECT_GT(car.position().x, before + 5) << "it hops over what stops it";
    game.lift();
}

TEST(CarDash, TheChildCarriesAndThrowsTheCar) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    game.wait(1);
    Vec2 start = car.position();
    // The finger comes down 1.2 above the car's position, on its body, and then goes up by 5. The
    // car needs to have risen by only 2 after 0.6 s, as it may lag behind the finger.
    game.press(start + Vec2{0, 1.2f});
    game.moveTo(start + Vec2{1, 5});
    game.wait(0.6f);
    EXPECT_GT(car.position().y, start.y + 2);
    EXPECT_FALSE(car.isCarGrounded);
    game.lift();
    game.wait(2.5f);
    EXPECT_TRUE(car.isCarGrounded);
}

/// Who was caught on the way down has nothing to fear any more.
TEST(CarDash, ACaughtCarDoesNotFallAnyMore) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    game.wait(1);
    car.place({20, 9});
    auto isAfraid = [&] { return car.mood->currentExpression == Expression::heightFearGoingDown; };
    game.waitFor(isAfraid, 3);
    game.press(car.position() + Vec2{0, 1.2f});
    // The finger holds still near the middle of the view and is not lifted before the check. So
    // the fear has to end because the car is held, not because it has landed.
    game.moveTo(mainCamera()->position() + Vec2{0, 2});
    game.wait(3);
    EXPECT_FALSE(isAfraid());
    game.lift();
}

/// Else the child would drive a car that is still hidden in the garage before.
TEST(CarDash, NoCarLeavesWhileTheGaragesTurn) {
    Child child;
    auto& game = child.game;
    auto& garages = *game.first<Garages>();
    game.waitFor([&] { return garages.isReady; }, 3);
    // Any garage but the selected one will do, since opening it has to set the garages turning.
    int next = garages.selectedGarageId == 2 ? 3 : 2;
    garages.openGarage(next);
    auto button = garages.garages.at(next)->object().child("Buttons/Play");
    // The button is tapped as soon as it has come far enough into view, while isReady is still
    // false. The tap must choose no car; takeCar then waits for the turn to end and taps the same
    // garage again.
    game.waitFor([&] { return button->position().x < 4; }, 2);
    game.tap(button->position());
    EXPECT_FALSE(garages.isReady) << "they still turn";
    EXPECT_FALSE(garages.selectedCar);
    auto& car = child.takeCar();
    EXPECT_EQ(&car.object(), garages.garages.at(next)->chosen().get());
    EXPECT_TRUE(car.object().isActive());
}

TEST(CarDash, ADecoratedCarComesStraightToTheRoadsOfItsGarage) {
    // The hand-over is filled in before the drive is awaited, and nobody taps a play button here:
    // the controls have to become ready by themselves.
    Play game("CarDash", [] {
        CarHandOver::selectedCarId = 13;
        CarHandOver::selectedGarageId = 3;
        CarHandOver::isComing = true;
    });
    game.waitFor([] { return DrivingControls::instance && DrivingControls::instance->canPlay; }, 5);
    auto& scene = *CarDashGame::instance;
    EXPECT_EQ(scene.currentCar->get<DecoratedCar>()->carId, 13);
    // The flag is static and outlives the scene. If it stayed set, the next start would take the
    // same car again.
    EXPECT_FALSE(CarHandOver::isComing);
    // Garage 3 leads to the animal levels. Exactly one of those is shown, and none from the other
    // four lists.
    for (auto levels : {&scene.skullLevels, &scene.monsterLevels, &scene.normalLevels, &scene.animalLevels, &scene.weirdLevels})
        EXPECT_EQ(std::ranges::count_if(*levels, [](auto& level) { return level->object().isShown(); }),
                  levels == &scene.animalLevels ? 1 : 0);
}

TEST(CarDash, LargeWheelsStandOnTheRoadAndAreNoFaster) {
    constexpr int shoe = 6, buggy = 7;
    std::vector<float> ways;
    for (int carId : {shoe, buggy}) {
        Play game("CarDash", [&] {
            CarHandOver::selectedCarId = carId;
            CarHandOver::selectedGarageId = 4;
            CarHandOver::isComing = true;
        });
        game.waitFor([] { return DrivingControls::instance && DrivingControls::instance->canPlay; }, 5);
        auto& car = *DrivingControls::instance->car;
        auto wheel = car.object().child("Wheel1");
        // The lower edge of the wheel's picture is compared with that of its collider, which is
        // what touches the road. If they differed, the wheel would seem to float or sink in.
        EXPECT_NEAR(boundsOf(*wheel).min.y, wheel->get<Circle>()->bounds().min.y, 0.1f) << carId;
        float start = car.position().x;
        game.press(DrivingControls::instance->rightArrow);
        game.wait(4);
        game.lift();
        ways.push_back(car.position().x - start);
    }
    // Both cars had the same 4 seconds on the pedal, so the ways they made can be compared
    // directly.
    EXPECT_NEAR(ways[0], ways[1], 2);
}

TEST(CarDash, TheDriverAnswersTheDrive) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    auto& driver = *car.mood;
    // The inner function keeps its own copy of the expression, because waitFor calls it after
    // shows has returned.
    auto shows = [&](Expression expression) { return [&driver, expression] { return driver.currentExpression == expression; }; };
    EXPECT_TRUE(shows(Expression::hello)());
    game.waitFor(shows(Expression::idle), 3);
    game.waitFor([&] { return driver.currentExpression != Expression::idle; }, 9);  // bored
    game.waitFor(shows(Expression::idle), 5);

    car.setPosition({40, 4});
    game.waitFor(shows(Expression::starsOnHead), 3);
    game.waitFor(shows(Expression::idle), 5);

    game.press(DrivingControls::instance->leftArrow);
    game.waitFor(shows(Expression::lookingBack), 3);
    game.lift();
    driver.playExpression(Expression::ferrisWheelStunned, 2);
    EXPECT_EQ(driver.get<Animator>()->speed, 1) << "whatever comes after a look back moves again";
    float once = driver.get<Animator>()->length();
    // Two loops were asked for. After 1.5 lengths the second one is running, and the repeated
    // request must not start them over: one more length makes 2.5, when they are done. Had it
    // begun again, it would last until 3.5.
    game.wait(once * 1.5f);
    driver.playExpression(Expression::ferrisWheelStunned, 2);  // that goes on already
    EXPECT_TRUE(shows(Expression::ferrisWheelStunned)());
    game.wait(once);
    EXPECT_FALSE(shows(Expression::ferrisWheelStunned)());

    // Nine loops outlast the fall, so if the expression is gone after landing, something has
    // replaced it.
    driver.playExpression(Expression::ferrisWheelStunned, 9);
    car.place(car.position() + Vec2{0, 4}, 0, {0, -10});
    game.waitFor([&] { return car.isCarGrounded; }, 3);
    game.wait(0.1f);
    EXPECT_TRUE(shows(Expression::ferrisWheelStunned)()) << "who is thrilled fears no fall";
}

TEST(CarDash, EveryDriverKnowsEveryMood) {
    Play game("CarDash");
    auto& scene = *CarDashGame::instance;
    for (auto& garage : scene.garages->garages) garage->show();
    for (auto& car : scene.garages->allCars()) {
        // The current car has to be set first, as driversVoice() goes by it.
        scene.currentCar = car;
        auto mood = car->child("Driver")->add<DriverMood>();
        mood->voice = scene.driversVoice();
        // 14 expressions, four rounds each. The state is drawn at random from those of the
        // expression, so one round could leave some of them out.
        for (int i = 0; i < 14 * 4; i++) {  // there are several ways to show most of them
            mood->playExpression(static_cast<Expression>(i % 14));
            game.wait(0.03f);
        }
    }
}

TEST(CarDash, WhatTheCarHitsBouncesOnAsLongAsItIsSeen) {
    for (bool isSeen : {true, false}) {
        Child child;
        auto& game = child.game;
        auto& car = child.takeCar();
        auto road = game.first<Road>();
        // An otherwise empty piece below the road, so that the test can hide it without hiding the
        // ground the car stands on.
        auto piece = createObject("Piece", road);
        auto ball = copyAt(road->object().scene().templates->child("Ball"), car.position() + Vec2{6, 0.6f}, piece);
        game.press(DrivingControls::instance->rightArrow);
        game.waitFor([&] { return ball->position().y > car.position().y + 3; }, 5);
        game.lift();
        piece->hide();  // as soon as the car is far ahead of it
        game.wait(3);
        // Either right above the car or 25 to the side, out of view. The ball may be gone by the
        // time of the check, so the reference is tested before it is asked whether it is active.
        ball->setPosition(car.position() + Vec2{isSeen ? 0.f : 25.f, 4});
        game.wait(2);
        EXPECT_EQ(ball && ball->isActive(), isSeen);
    }
}

/// Puts the car before a piece of a kind on its way, and tells where that begins.
static Vec2 stopBefore(Play& game, Car& car, std::string_view piece, int number = 0) {
    // The number counts down only at pieces with the right name, since the comparison stands
    // behind the &&. With 1, the first match sees 1 and leaves 0, and the second match is taken.
    for (auto& road : game.all<Road>())
        for (size_t i = 0; i < road->pieces.size(); i++)
            if (road->pieces[i]->name == piece && number-- == 0) {
                // Road lays its pieces 12 apart, so the piece with index 3 begins 36 to the right
                // of the road's position. The car is put 3 before that and gets a second to
                // settle.
                Vec2 start = road->position() + Vec2{12.f * static_cast<float>(i), 0};
                car.place(start - Vec2{3, 0});
                game.wait(1);
                return start;
            }
    throw std::runtime_error("no such piece");
}

TEST(CarDash, TheRingTakesTheCarRoundOnce) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    Vec2 start = stopBefore(game, car, "Loop");
    game.press(DrivingControls::instance->rightArrow);
    game.waitFor([&] { return car.position().y > start.y + 6; }, 5);
    EXPECT_GT(std::abs(std::remainder(car.object().turn(), 360.f)), 140) << "it drives on its head";
    // A piece is 12 long, so at 14 the car has left the one with the ring.
    game.waitFor([&] { return car.position().x > start.x + 14; }, 5);
    game.lift();
    EXPECT_LT(std::abs(std::remainder(car.object().turn(), 360.f)), 40);

    game.press(DrivingControls::instance->leftArrow);
    game.waitFor([&] { return car.position().x < start.x + 4; }, 12);
    EXPECT_LT(car.position().y, start.y + 2) << "who comes back drives through";
    game.lift();
}

TEST(CarDash, AFingerTakesTheCarOutOfTheRing) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    Vec2 start = stopBefore(game, car, "Loop");
    game.press(DrivingControls::instance->rightArrow);
    game.waitFor([&] { return car.position().y > start.y + 3; }, 5);
    game.lift();
    // The car is tilted inside the ring, so the place to touch is given in its own coordinates. A
    // point straight above it in the world could miss it.
    game.press(car.object().world()({0, 1.5f}));
    game.wait(0.5f);
    game.lift();
    game.waitFor([&] { return car.isCarGrounded; }, 3);
    game.press(DrivingControls::instance->rightArrow);
    game.waitFor([&] { return car.position().x > start.x + 14; }, 6);
    game.lift();
}

TEST(CarDash, TheBoosterMakesAFastCarFaster) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    // stopBefore has left the car 3 before the piece; this puts it 1.5 into it.
    car.place(stopBefore(game, car, "Boost") + Vec2{1.5f, 0});
    game.wait(1);
    game.press(DrivingControls::instance->rightArrow);
    game.waitFor([&] { return car.isBoosted; }, 4);
    constexpr float ownSpeed = 12;
    game.waitFor([&] { return car.body->speed.x > ownSpeed + 3; }, 2);
    game.waitFor([&] { return car.isCarGrounded; }, 3);
    game.lift();
}

TEST(CarDash, TheSwitchOpensTheRoad) {
    Child child;
    auto& game = child.game;
    auto& car = child.takeCar();
    Vec2 start = stopBefore(game, car, "Gate");
    game.press(DrivingControls::instance->rightArrow);
    game.waitFor([&] { return car.position().x > start.x + 12; }, 3);

    // The pedal has been held since the first gate and stays down until the end. So the car pushes
    // against the second one all the time, and gets through without another press once the way is
    // free.
    start = stopBefore(game, car, "Gate", 1);
    car.place(start + Vec2{5, 0});
    game.wait(1);
    EXPECT_LT(car.position().x, start.x + 8) << "the road is barred for who has missed the switch,";
    game.waitFor([&] { return car.position().x > start.x + 12; }, 5);  // but not for good
    game.lift();
}

TEST(CarDashAtRandom, AnyChildCanPlayIt) { childPlays("CarDash", 600); }

}  // namespace car_dash
