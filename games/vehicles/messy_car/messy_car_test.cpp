/*
 * Plays the game with simulated taps, and a few direct calls, and checks where the dirt ends up.
 * Child holds the running game and its manager, and its helpers wait until isBusy is clear, since
 * a tap on the car before that makes no further mess. A mess needs a fixed order: choose a car,
 * wait for the drive to end, choose an item of the panel, tap the car. The next button appears
 * only after a first mess, so tests that travel make one before they tap it.
 */
#include "games/vehicles/messy_car/messy_car.h"

#include <gtest/gtest.h>

#include "core/drag/joins_in.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/play.h"

namespace messy_car {

/// A child at the game.
struct Child {
    // Has to stay above play, which is initialised from it: members are initialised in the order
    // of their declaration.
    Play game{"MessyCar"};
    MessyCarGame& play = *game.first<MessyCarGame>();

    // The limit leaves room for the longest drive, the first, with 0.3 + 0.7 + 3 = 4 seconds. A
    // single mess gets a tighter limit of 3 from its callers.
    void waitUntilFree(float most = 12) {
        game.waitFor([&] { return !play.isBusy; }, most);
    }
    void chooseCar() {
        game.tap(play.row->object().child("Buttons/Play"));
        waitUntilFree();
    }
    void choose(int item) {
        game.tap(play.panels.at(static_cast<int>(play.location))->child(item));
        game.wait(0.5f);
    }
    Vec2 onCar(Vec2 place) { return play.car->position() + place * 1.28f; }
    static size_t dirtOn(Ref<Object> part) { return Car::messOn(part)->children().size(); }
    // The face is left out, because the driver wipes it and its count would drop by itself.
    size_t dirt() {
        auto& car = *play.car;
        return dirtOn(car.body) + dirtOn(car.wheel1) + dirtOn(car.wheel2);
    }
};

TEST(MessyCar, PlaysToItsReward) {
    Child child;
    auto& [game, play] = child;
    game.tap(Vec2{5, 1});      // on the next car itself
    game.tap(play.row->next);  // an impatient child; the row still slides
    game.wait(0.5f);
    EXPECT_EQ(play.row->chosen(), play.row->cars[1]);
    child.chooseCar();
    // On arrival maker is null, so touchCar can at most sound the horn.
    game.tap(child.onCar({0, 1}));
    EXPECT_EQ(child.dirt(), 0u) << "nobody is there yet to make a mess";

    size_t messes = 0;
    for (int place = 0; place < 3; place++) {
        EXPECT_EQ(static_cast<int>(play.location), place);
        for (int item = 0; item < 6; item++) {
            child.choose(item);
            game.tap(child.onCar({-1.2f + 0.4f * static_cast<float>(item), 0.95f}));
            game.tap(child.onCar({0, 1}));  // too early: one mess at a time
            child.waitUntilFree(3);
            // Two taps but one more spot, which shows that the early tap was dropped and not saved
            // up. The count runs on through all three places, up to 18.
            EXPECT_EQ(child.dirt(), ++messes) << "place " << place << ", item " << item;
        }
        game.wait(7.5f);
        EXPECT_TRUE(play.help->tap->isShown()) << "who stands still is shown the way on, at place " << place;
        if (place < 2) game.tap(play.nextButton);
        child.waitUntilFree();
    }
    game.tap(play.washButton);
    game.wait(20);
    EXPECT_EQ(child.dirt(), 0u);
    game.waitFor("MiniGame");
}

TEST(MessyCar, WithHelpTheWashIsSoonDone) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    // Called directly and still at the zoo, so the fans have to be brought here from the garage to
    // pass the check of the view below.
    play.startWash();
    game.wait(0.5f);
    game.press(child.onCar({0, 1}));
    game.wait(0.5f);
    EXPECT_FALSE(play.wash->foam->children().empty()) << "foam comes where the finger rubs, long before the brush is there";
    game.waitFor([&] { return !play.car->isFollowed; }, 25);
    for (auto& fan : game.all<JoinsIn>())
        EXPECT_TRUE(mainCamera()->view().holds(fan->position())) << fan->name() << " has come to " << fan->position().x;
    game.lift();
    game.waitFor("MiniGame");
}

TEST(MessyCar, DirtStaysOnThePartThatWasHit) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    auto car = play.car;
    EXPECT_FALSE(play.nextButton->isShown()) << "there is no road before the first mess";
    child.choose(2);
    game.tap(car->wheel1);
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(car->wheel1), 1u);
    EXPECT_TRUE(play.nextButton->isShown());

    game.tap(car->face);
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(car->face), 1u);
    game.wait(2);
    EXPECT_EQ(child.dirtOn(car->face), 0u) << "the driver wipes it off";

    child.choose(3);
    auto stone = game.first<Rhino>()->fallen;
    // The same index again, so chooseMaker only calls enter, and that drops a new stone.
    game.tap(play.panels[0]->child(3));
    EXPECT_GT(stone->position().y, 2) << "who calls the rhino once more gets another stone";
    game.wait(0.5f);
    game.tap(stone);
    child.waitUntilFree(3);
    // The earlier messes went to the wheel and the face, so this is the first one on the body.
    EXPECT_EQ(child.dirtOn(car->body), 1u) << "a tap on the stone kicks it at the car";

    auto wheelDirt = car->messOn(car->wheel1)->child(0);
    float turn = wheelDirt->turn();
    game.tap(play.nextButton);
    game.wait(0.3f);
    EXPECT_GT(std::abs(wheelDirt->turn() - turn), 30) << "it turns with the wheel";
}

TEST(MessyCar, EveryDriverCanBeHitAllOverTheFace) {
    Child child;
    auto cars = child.game.all<Car>();
    for (auto& car : cars) car->letGetDirty();
    child.game.wait(0.1f);
    for (auto& car : cars) {
        Rect eyesToMouth = car->driver->get<Figure>()->faceArea();
        // Two opposite corners of the area are enough to show that the collider reaches across the
        // face both ways.
        for (Vec2 spot : {eyesToMouth.min, eyesToMouth.max})
            EXPECT_TRUE(car->face->get<Collider>()->holds(spot)) << car->name() << " at " << spot.x << ", " << spot.y;
    }
}

TEST(MessyCar, ThroughTheWindowOfTheVanItsDriverIsHit) {
    Child child;
    auto& [game, play] = child;
    // The pause lets the row finish sliding before the next tap.
    for (int i = 0; i < 2; i++) {
        game.tap(play.row->next);
        game.wait(0.6f);
    }
    child.chooseCar();
    child.choose(2);
    game.tap(play.car->face->position());
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(play.car->face), 1u);
    // The counterpart: a tap on the body's paint must stay on the body and not be passed on to the
    // driver.
    game.tap(child.onCar({0, 0.95f}));
    child.waitUntilFree(3);
    EXPECT_EQ(child.dirtOn(play.car->body), 1u);
}

/// But for what nobody sees any more below later ones: the game stays quick for who cannot get enough of it.
TEST(MessyCar, AllDirtStaysUntilTheWash) {
    Child child;
    auto& [game, play] = child;
    child.chooseCar();
    child.choose(1);
    game.tap(child.onCar({-1.4f, 0.95f}));
    child.waitUntilFree(3);
    // This spot lies far to the left of the 80 that follow, so none of them covers it and it must
    // survive.
    Ref<Object> first = Car::messOn(play.car->body)->children().front();
    for (int i = 0; i < 80; i++) {
        game.tap(child.onCar({1, 0.95f}));
        child.waitUntilFree(3);
    }
    EXPECT_TRUE(first);
    // 81 messes were made, so at least 12 covered spots must have been removed.
    EXPECT_LT(child.dirtOn(play.car->body), 70u);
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
        // Read before the tap, since landed loads the next balloon and changes balloonNumber.
        auto colour = sling->splashes.at(sling->balloonNumber)->name;
        game.tap(sling->balloon);
        child.waitUntilFree(3);
        auto& spots = play.car->messOn(play.car->body)->children();
        EXPECT_EQ(spots.back()->name, colour);
    }
}

TEST(MessyCarAtRandom, AnyChildCanPlayIt) { childPlays("MessyCar", 600); }

}  // namespace messy_car
