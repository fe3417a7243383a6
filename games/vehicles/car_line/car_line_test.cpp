#include "games/vehicles/car_line/car_line.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/settings.h"

namespace car_line {

using Stroke = std::vector<Vec2>;

/// A child at the game.
struct Child {
    Play game{"CarLine", [] { settings.set("save_level_NO", 2); }};
    CarLineGame& play = *game.first<CarLineGame>();

    /// Places are as seen from the middle between car and flag.
    void draw(const Stroke& way) {
        Vec2 here{play.roundCount * 42.f, 0};
        game.press(way.at(0) + here);
        for (Vec2 place : way) game.moveTo(place + here);
        game.lift();
    }
    /// As the hand shows it.
    void drawFromCarToFlag() {
        Vec2 here{play.roundCount * 42.f, 0};
        draw({play.currentCar->position() - here + Vec2{2.2f, 0.5f}, {3, -1.5f}});
    }
    void waitToDraw(float most = 8) {
        game.waitFor([&] { return play.canDraw; }, most);
    }
    /// Whether the car gets to the flag.
    bool drive() {
        game.tap(play.playButton);
        game.waitFor([&] { return !play.resetButton->isShown() || play.canDraw; }, 6.1f);
        return !play.canDraw;
    }
    Ref<Delivery> nextThing() {
        Ref<Delivery> thing;
        game.waitFor([&] { return (thing = game.first<Delivery>()) && thing->get<Box>()->isOn(); }, 12);
        return thing;
    }
    size_t roads() { return play.pen->object().children().size(); }
};

TEST(CarLine, PlaysToItsReward) {
    Child child;
    auto& [game, play] = child;
    for (int car = 0; car < 3; car++) {
        child.waitToDraw();
        child.drawFromCarToFlag();
        game.wait(5.5f);
        EXPECT_TRUE(play.help->tap->isShown()) << "it shows who waits that the car can go";
        EXPECT_TRUE(child.drive());
        EXPECT_EQ(play.onBoard, 3);
        for (int i = 0; i < 3; i++) {
            auto thing = child.nextThing();
            auto guests = game.all<Guest>();
            EXPECT_EQ(play.hand->object().isShown(), car == 0 && i == 0) << "the first one shows where to";
            if (i == 1) {
                Vec2 home = thing->position();
                game.drag(thing, guests.at(car * 3));
                game.waitFor([&] { return thing->position() == home && thing->get<Box>()->isOn(); }, 2);
                EXPECT_EQ(play.onBoard, 1) << "who has one takes no second";
            }
            game.drag(thing, guests.at(car * 3 + i));
            EXPECT_TRUE(guests[car * 3 + i]->hasGift);
        }
    }
    game.waitFor("MiniGame");
    EXPECT_EQ(settings.get("save_level_NO", -1), 0) << "after the last level comes the first";
}

TEST(CarLine, TheCarDrivesOverWhatTheChildHasDrawn) {
    struct {
        std::string name;
        std::vector<Stroke> strokes;
        bool leadsToFlag;
    } drawings[]{
        {"from the car on", {{{-4.6f, -2}, {-1, -1.8f}, {1, -1.5f}, {4, -1.5f}}}, true},
        {"backwards", {{{3, -1.5f}, {1, -1.6f}, {-2.4f, -2.3f}}}, true},
        {"a gentle hill", {{{-2.4f, -2.4f}, {-1, -1.4f}, {0, -1}, {1, -1}, {2.8f, -1.6f}}}, true},
        {"two pieces that meet", {{{-2.4f, -2.3f}, {0.2f, -1.8f}}, {{0.1f, -1.8f}, {2.8f, -1.5f}}}, true},
        {"two pieces far apart", {{{-2.4f, -2.3f}, {-1.4f, -2}}, {{1.5f, -1.6f}, {2.8f, -1.6f}}}, false},
        {"high in the air", {{{-2, 1}, {2, 1}}}, false},
        {"a wall", {{{-2.2f, -2.4f}, {-0.2f, -2}, {0, 1.5f}, {0.2f, -1.8f}, {2.8f, -1.6f}}}, false},
    };
    for (auto& [name, strokes, leadsToFlag] : drawings) {
        Child child;
        for (auto& stroke : strokes) child.draw(stroke);
        EXPECT_EQ(child.drive(), leadsToFlag) << name;
    }
}

TEST(CarLine, AfterAFailedAttemptAllIsBack) {
    Child child;
    auto& [game, play] = child;
    auto car = play.currentCar;
    Vec2 start = car->position();
    for (bool isStuck : {false, true}) {
        child.draw({{-2, -2.7f}, {-1.5f, -2.7f}});
        EXPECT_EQ(child.roads(), 1u);
        if (isStuck) car->torque = 0;
        EXPECT_FALSE(child.drive()) << (isStuck ? "six seconds are enough" : "it falls into the water");
        game.wait(0.2f);
        EXPECT_EQ(child.roads(), 0u);
        EXPECT_EQ(play.onBoard, 0);
        for (auto& thing : game.all<Goal>()) EXPECT_TRUE(thing->object().isActive());
        EXPECT_EQ(game.all<Goal>().size(), 12u);
        EXPECT_NEAR(distance(car->position(), start), 0, 0.1f);
        EXPECT_NEAR(car->object().turn(), 0, 3);
    }
    EXPECT_FALSE(play.drawingHand->object().isShown());
    game.wait(5);
    EXPECT_TRUE(play.drawingHand->object().isShown()) << "who does not know how to go on is shown again";
}

TEST(CarLine, AFingerThatWaitsForTheCarDrawsNothingAfterwards) {
    Child child;
    auto& [game, play] = child;
    game.tap(play.playButton);
    game.press(Vec2{0, 2});
    child.waitToDraw();
    game.moveTo(Vec2{2, 1});
    EXPECT_EQ(child.roads(), 0u);
    game.lift();
    child.drawFromCarToFlag();
    EXPECT_EQ(child.roads(), 1u);
}

TEST(CarLine, ATapIsNoRoadAndTheHandStays) {
    Child child;
    auto& [game, play] = child;
    game.press(Vec2{0, 0});
    game.moveTo(Vec2{0.15f, 0.1f});
    game.lift();
    EXPECT_EQ(child.roads(), 0u);
    EXPECT_TRUE(play.drawingHand->object().isShown());
    child.drawFromCarToFlag();
    EXPECT_EQ(child.roads(), 1u);
    EXPECT_FALSE(play.drawingHand->object().isShown());
}

TEST(CarLine, WhoScribblesLosesTheBeginningOfIt) {
    Child child;
    const Stroke zigzag{{-2, 3}, {2, 1}, {-2, 1}, {2, 3}, {-2, 2}, {2, 2}, {-2, 3}, {2, 1}, {-2, 1}, {2, 3}};
    for (int i = 0; i < 12; i++) child.draw(zigzag);
    float length = 0;
    for (auto& road : child.game.all<DrawnRoad>()) length += road->length();
    EXPECT_LT(length, 155);
    EXPECT_GT(length, 140);
    EXPECT_GE(child.game.all<DrawnRoad>().back()->length(), 36) << "the latest one is whole";
    child.drawFromCarToFlag();
    EXPECT_TRUE(child.drive()) << "below all that the car finds its way";
}

TEST(CarLine, RoadsBeginWhereThereIsRoom) {
    Child child;
    child.draw({{-5, -1}, {-4.3f, -0.8f}});
    EXPECT_EQ(child.roads(), 0u) << "not on the car";
    child.draw({{-1, -1}, {1, -1}, {3.5f, -2.5f}, {2, 0}, {0, 0}});
    EXPECT_EQ(child.roads(), 1u) << "one ends where it meets the ground, and the finger has to come anew";
    child.draw({child.play.playButton->position(), {2, 1}, {-1, 1}});
    EXPECT_EQ(child.roads(), 1u) << "not off a button";
}

TEST(CarLine, AShortRoadOffTheGroundKeepsItsEndInTheAir) {
    Child child;
    child.draw({{-2.4f, -2.3f}, {-1.6f, -2.1f}});
    EXPECT_GT(child.game.first<DrawnRoad>()->length(), 0.7f);
}

TEST(CarLine, ACarWithoutThingsMakesRoomForTheNext) {
    Child child;
    for (auto& thing : child.game.all<Goal>())
        if (!thing->isFlag) thing->destroy();
    child.drawFromCarToFlag();
    EXPECT_TRUE(child.drive());
    child.waitToDraw(12);
    EXPECT_EQ(child.play.roundCount, 1);
}

TEST(CarLine, FromAHighRoadTheCarComesDownToItsGuests) {
    Child child;
    auto& [game, play] = child;
    child.draw({{-2.4f, -2.4f}, {-1, -1}, {0, -0.1f}, {1, 0.2f}, {3.8f, 0.2f}});
    ASSERT_TRUE(child.drive());
    auto goals = game.all<Goal>();
    auto flag = *std::ranges::find_if(goals, [](auto& goal) { return goal->isFlag; });
    float onRoad = play.currentCar->position().y, ground = flag->position().y;
    EXPECT_GT(onRoad, ground + 1);
    play.onBoard = 1;
    child.nextThing();
    EXPECT_NEAR(play.currentCar->position().y, ground, 0.1f);
}

TEST(CarLine, ADamagedLevelNumberOpensTheFirst) {
    Play game("CarLine", [] { settings.set("save_level_NO", -1); });
    EXPECT_EQ(game.first<CarLineGame>()->levelNumber, 0);
}

TEST(CarLineAtRandom, AnyChildCanPlayIt) { childPlays("CarLine", 600); }

}  // namespace car_line
