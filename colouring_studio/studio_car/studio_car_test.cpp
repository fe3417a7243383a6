/*
 * Plays the car game with simulated fingers, from long holds to mere taps, and checks that each
 * way of playing gets to the end. Driver starts the game, waits for the car and offers the hold
 * that most tests share. Other tests make sure that the back button does not drive the car and
 * that the hint appears when it is needed.
 */
#include "colouring_studio/studio_car/studio_car.h"

#include <gtest/gtest.h>

#include "colouring_studio/host/ui_manager.h"
#include "engine/play.h"

namespace colouring_studio {

struct Driver {
    Play game{"StudioCar"};
    Driver() {
        // Waits for the body as well, since the tests read positions and drive right away.
        game.waitFor([] { return CarGame::instance && CarGame::instance->car && CarGame::instance->car->body; });
    }
    CarGame& play() { return *CarGame::instance; }
    float at() { return play().car->position().x; }
    // Taken from the camera each time, because it travels with the car.
    void hold() { game.press(play().camera->position() + Vec2{0, 3}); }
};

TEST(StudioCar, DrivesAsLongAsAFingerHolds) {
    Driver driver;
    auto& game = driver.game;
    game.wait(1);
    float start = driver.at();
    driver.hold();
    game.wait(4);
    EXPECT_GT(driver.at(), start + 8);
    EXPECT_NEAR(driver.play().camera->position().x, driver.at(), 0.2f);
    game.lift();
    // Long enough to stop from full speed, which takes about 2.7 s.
    game.wait(4);
    float rest = driver.at();
    game.wait(2);
    EXPECT_NEAR(driver.at(), rest, 0.3f) << "it brakes";

    driver.hold();
    game.waitFor([&] { return driver.play().isEnd; }, 45);
    game.lift();
    EXPECT_TRUE(driver.play().isPaused) << "won at once";
    game.wait(3);
    game.tap(findObject("ExitButton"));
    game.waitFor("MainMenu", 5);
}

TEST(StudioCar, TheWayBackIsNoPedal) {
    Driver driver;
    driver.game.wait(1);
    float start = driver.at();
    driver.game.tap(UIManager::instance->backButton);
    driver.game.wait(1);
    // The car must not have moved, although a finger was on the screen.
    EXPECT_NEAR(driver.at(), start, 0.01f);
}

TEST(StudioCar, WhoTapsTheWayBackOnceBeforeTheGoalWinsAllTheSame) {
    // The driving finger has a number of its own, so it can stay down while another one taps the
    // button.
    constexpr int driving = 1;
    for (bool isHeldOn : {false, true}) {
        Driver driver;
        float end = driver.play().carEndPlace->position().x;
        input::fingerDown(driving, {screenWidth() / 2, screenHeight / 2});
        // Three units before the end the car still has speed, so it has to roll over the line even
        // when the finger is lifted.
        driver.game.waitFor([&] { return driver.at() > end - 3; });
        if (!isHeldOn) input::fingerUp(driving);
        driver.game.tap(UIManager::instance->backButton);
        driver.game.waitFor([&] { return driver.play().isEnd; }, 3);
    }
}

TEST(StudioCar, WhoOnlyTapsIsShownHowToHold) {
    Driver driver;
    auto hand = findObject("Hint");
    // 25 rounds of 0.4 s make ten seconds of tapping. The hint must stay hidden during all the
    // touches and show only after the last.
    for (int taps = 0; taps < 25; taps++) {
        driver.hold();
        driver.game.wait(0.1f);
        EXPECT_FALSE(hand->isShown());
        driver.game.lift();
        driver.game.wait(0.3f);
    }
    EXPECT_TRUE(hand->isShown());
    // One real hold is enough to send the hint away, and it must not return in the three seconds
    // after.
    driver.hold();
    driver.game.wait(2);
    driver.game.lift();
    driver.game.wait(3);
    EXPECT_FALSE(hand->isShown());
}

/// Who taps, watches the car and taps again when it stops would creep to the end for minutes.
TEST(StudioCar, WhoOnlyTapsReachesTheEndOfTheRoad) {
    // One child taps about twice a second, the other only every two seconds, when the car has lost
    // much of its speed.
    for (float pause : {0.4f, 1.9f}) {
        Driver driver;
        double begin = gameSeconds();
        // The limit of 60 s of game time ends the loop for a car that gets stuck, and the check
        // below then reports where it is.
        while (!driver.play().isEnd && gameSeconds() - begin < 60) {
            driver.hold();
            driver.game.wait(0.1f);
            driver.game.lift();
            driver.game.wait(pause);
        }
        EXPECT_TRUE(driver.play().isEnd) << "a tap every " << pause << " s led to " << driver.at();
    }
}

TEST(StudioCar, AnyChildReachesTheEndOfTheRoad) {
    for (int child = 0; child < 10; child++) {
        Driver driver;
        // Seeded once the game is ready, so that what was drawn while loading does not change the
        // holds of this child.
        seedRandom(child);
        float seconds = 0;
        while (!driver.play().isEnd && seconds < 70) {
            float held = randomFloat(0.2f, 3), rest = randomFloat(0.1f, 0.8f);
            driver.hold();
            driver.game.wait(held);
            driver.game.lift();
            driver.game.wait(rest);
            // Adds up the waits asked for. The last round may pass the limit of 70 by up to 3.8 s.
            seconds += held + rest;
        }
        EXPECT_TRUE(driver.play().isEnd) << child << " is at " << driver.at();
    }
}

}  // namespace colouring_studio
