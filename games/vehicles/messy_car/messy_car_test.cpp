#include "games/vehicles/messy_car/messy_car.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/drag/joins_in.h"
#include "core/game_frame/last_touches.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace messy_car {

/// A child at the game.
struct Child {
    Play game{"MessyCar"};
    MessyCarManager& play = *game.first<MessyCarManager>();

    void waitUntilFree(float most = 12) {
        game.waitFor([&] { return !play.isActionPlaying || !play.touchEach->waiting().empty(); }, most);
        if (!play.isActionPlaying) return;
        touchAll(game);  // the pie
        game.waitFor([&] { return !play.isActionPlaying; }, 3);
    }
    void chooseCar() {
        game.tap(play.row->object().child("Buttons/Play"));
        waitUntilFree();
    }
    void choose(int item) {
        game.tap(play.itemsPanels.at(static_cast<int>(play.currentLocation))->child(item));
        game.wait(0.5f);
    }
    /// What lies ready goes to where the finger lets it go.
    void fling(Vec2 to) {
        Vec2 ready = play.currentItem->position() + Vec2{0, 0.7f};
        game.press(ready);
        for (float way : {0.3f, 0.6f, 1.f}) game.moveTo(mix(ready, to, way));
        game.lift();
        EXPECT_TRUE(play.isActionPlaying);
    }
    Vec2 onCar(Vec2 place) { return play.selectedCar->position() + place * 1.28f; }
    static size_t dirtOn(Ref<Object> part) { return Car::messOn(part)->children().size(); }
    size_t dirt() {
        auto& car = *play.selectedCar;
        return dirtOn(car.body) + dirtOn(car.wheel1) + dirtOn(car.wheel2);
    }
};

TEST(MessyCar, PlaysToItsReward) {
    Child child;
    auto& [game, play] = child;
    game.tap(play.row->next);
    game.tap(play.row->next);  // an impatient child; the row still slides
    game.wait(0.5f);
    EXPECT_EQ(play.row->chosen(), play.row->cars[1]);
    child.chooseCar();
    game.tap(child.onCar({0, 1}));
    EXPECT_EQ(child.dirt(), 0u) << "nobody is there yet to make a mess";

    size_t messes = 0;
    for (int place = 0; place < 3; place++) {
        EXPECT_EQ(static_cast<int>(play.currentLocation), place);
        for (int item = 0; item < 6; item++) {
            child.choose(item);
            Vec2 target = child.onCar({-1.7f + 0.68f * static_cast<float>(item), item % 2 ? 0.75f : 1.05f});
            item % 3 == 2 ? game.tap(target) : child.fling(target);
            game.tap(child.onCar({0, 1}));  // too early: one mess at a time
            child.waitUntilFree(3);
            EXPECT_EQ(child.dirt(), ++messes) << "place " << place << ", item " << item;
        }
        child.fling(play.selectedCar->face->position());  // and one more, right into the face
        child.waitUntilFree(3);
        if (place < 2) game.tap(play.nextButton);
        child.waitUntilFree();
    }
    game.tap(play.washButton);
    game.wait(0.5f);
    game.press(child.onCar({-1, 1}));
    for (int rubs = 0; play.selectedCar->followCam && rubs < 60; rubs++)
        game.moveTo(child.onCar({-1.8f * std::cos(0.4f * static_cast<float>(rubs)), rubs % 2 ? 0.6f : 1.1f}));
    game.lift();
    EXPECT_EQ(child.dirt(), 0u);
    game.waitFor("MiniGame");
}

TEST(MessyCar, WhoStandsStillIsShownTheWayOn) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    for (Ref<Object> next : {play.nextButton, play.nextButton, play.washButton}) {
        for (int item = 0; item < 3; item++) {
            child.choose(item);
            game.tap(child.onCar({0, 1}));
            child.waitUntilFree(3);
        }
        game.waitFor([&] { return play.help->tap->isShown(); }, 8);
        EXPECT_LT(distance(play.help->tap->position(), next->position()), 1.5f) << next->name;
        game.tap(next);
        if (next != play.washButton) child.waitUntilFree();
    }
}

TEST(MessyCar, WithHelpTheWashIsSoonDone) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    play.startWash();
    game.wait(0.5f);
    game.press(child.onCar({0, 1}));
    game.wait(0.5f);
    EXPECT_FALSE(play.wash->soap->children().empty()) << "foam comes where the finger rubs, long before the brush is there";
    game.waitFor([&] { return !play.selectedCar->followCam; }, 25);
    for (auto& fan : game.all<JoinsIn>())
        EXPECT_TRUE(mainCamera()->view().holds(fan->position())) << fan->name() << " has come to " << fan->position().x;
    game.lift();
    game.waitFor("MiniGame");
}

TEST(MessyCar, DirtStaysOnThePartThatWasHit) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    auto car = play.selectedCar;
    EXPECT_FALSE(play.nextButton->isShown()) << "there is no road before the first mess";
    child.choose(2);
    game.tap(car->wheel1);
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(car->wheel1), 1u);
    EXPECT_TRUE(play.nextButton->isShown());
    child.fling(car->wheel2->position());
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(car->wheel2), 1u);

    game.tap(car->face);
    game.waitFor([&] { return child.dirtOn(car->face) == 1; }, 3);
    child.waitUntilFree(3);
    game.wait(2);
    EXPECT_EQ(child.dirtOn(car->face), 0u) << "the driver wipes it off";

    child.choose(3);
    game.tap(game.first<Rhino>()->fallingObject);
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(car->body), 1u) << "a tap on the stone kicks it at the car";

    auto wheelDirt = car->messOn(car->wheel1)->child(0);
    float turn = wheelDirt->turn();
    game.tap(play.nextButton);
    game.wait(0.3f);
    EXPECT_GT(std::abs(wheelDirt->turn() - turn), 30) << "it turns with the wheel";
}

TEST(MessyCar, ABalloonLeavesItsColour) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    child.choose(2);
    game.tap(child.onCar({0, 1}));
    child.waitUntilFree(3);
    game.tap(play.nextButton);
    child.waitUntilFree();
    child.choose(1);
    auto sling = game.first<Slingshot>();
    for (int i = 0; i < 5; i++) {
        auto colour = sling->splashPrefabs.at(sling->randomNoBalloon)->name;
        game.tap(sling->balloon);
        child.waitUntilFree(3);
        auto& spots = play.selectedCar->messOn(play.selectedCar->body)->children();
        EXPECT_EQ(spots.back()->name, colour);
    }
}

TEST(MessyCarAtRandom, AnyChildCanPlayIt) { childPlays("MessyCar", 600); }

}  // namespace messy_car
