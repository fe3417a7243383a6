/*
 * Plays small scenes frame by frame and checks how bodies fall, roll, bounce, carry momentum and
 * obey code. The fixture sets up a fixed ground and a free box above it, and the tests change
 * these two or add things of their own. Time passes only in `game::step()`, mostly called through
 * `wait`, so a value set on a body shows its effect after the next steps. Expected numbers come
 * from plain mechanics, with tolerances where stepping or contact makes them inexact.
 */
#include "engine/body.h"

#include <gtest/gtest.h>

#include "engine/collider.h"

namespace engine_test {

struct Bodies : testing::Test {
    void SetUp() override {
        ground = make("ground", {0, -4}, {20, 1});
        ball = make("ball", {0, 2}, {1, 1})->object().add<Body>();
    }
    // Also drops what a test changed for the whole game, such as the gravity, before the next one
    // sets up its scene.
    void TearDown() override { game::reset(); }
    static Ref<Box> make(const std::string& name, Vec2 place, Vec2 size) {
        auto object = createObject(name);
        object->setPosition(place);
        auto box = object->add<Box>();
        box->size = size;
        return box;
    }
    // Counts 60 frames to a second, so half a second is 30 steps; a part of a frame is rounded up
    // to a whole one.
    static void wait(float seconds) {
        for (int i = 0; i < seconds * 60; i++) game::step();
    }
    Ref<Box> ground;
    Ref<Body> ball;
};

TEST_F(Bodies, FallOntoAnythingThatHasACollider) {
    wait(0.5f);
    // Free fall from 2 for half a second: 9.81 * 0.25 / 2 is about 1.23, which leaves it near
    // 0.77.
    EXPECT_NEAR(ball->position().y, 2 - 9.81f * 0.5f * 0.5f / 2, 0.1f);
    EXPECT_NEAR(ball->speed.y, -9.81f * 0.5f, 0.1f);
    wait(2);
    // The ground's top is at -4 + 0.5 and half the ball's height comes on top: -3.
    EXPECT_NEAR(ball->position().y, -3, 0.03f);
    EXPECT_EQ(ball->speed, Vec2{});

    // A lift without a body carries it; when the lift is gone, it falls.
    ground->move(ground, {3, -1}, 2);
    // A little longer than the lift's 2 seconds, so that it has arrived: its top is then at -0.5
    // and the ball rests at 0.
    wait(2.1f);
    EXPECT_NEAR(ball->position().y, 0, 0.05f);
    EXPECT_GT(ball->position().x, 1) << "taken along by friction";
    ground->isTrigger = true;
    wait(0.5f);
    EXPECT_LT(ball->position().y, -0.5f);
}

TEST_F(Bodies, StandUpWhereTheirWeightIsLow) {
    auto toy = createObject("tumbler")->add<Body>();
    toy->object().add<Circle>()->friction = 1;
    // The weight lies below the middle of the circle, so a turn of 100 degrees must swing back,
    // past upright, to less than it began with.
    toy->centre = Vec2{0, -0.4f};
    toy->object().setPosition({0, -3});
    toy->object().setTurn(100);
    float farthest = 0;
    for (int i = 0; i < 20; i++) {
        wait(0.1f);
        farthest = std::min(farthest, toy->object().turn());
    }
    EXPECT_LT(farthest, 0) << "it swings through";
    EXPECT_LT(std::abs(toy->object().turn()), 100);
}

TEST_F(Bodies, GoWhereCodePutsThem) {
    auto hand = createObject("hand");
    ball->object().setParent(hand);
    ball->gravity = 0;
    wait(0.1f);
    hand->setPosition({5, 0});
    wait(0.1f);
    // Without gravity or speed nothing but the parent moves it, so its own offset of {0, 2} is
    // kept exactly.
    EXPECT_EQ(ball->position(), (Vec2{5, 2}));
    ball->speed = {0, 6};
    ball->spin = 90;
    wait(0.5f);
    // Half a second at 6 units a second adds 3 to the height of 2, and 90 degrees a second give
    // 45.
    EXPECT_NEAR(distance(ball->position(), {5, 5}), 0, 0.01f);
    EXPECT_NEAR(ball->object().turn(), 45, 0.1f);
    ball->kind = BodyKind::moved;
    ball->speed = {};
    ball->spin = 0;
    ball->kick({9, 9});
    wait(0.1f);
    EXPECT_NEAR(distance(ball->position(), {5, 5}), 0, 0.01f) << "nothing moves it but code";
}

TEST_F(Bodies, ArePushedByMassAndForce) {
    ball->gravity = 0;
    ball->mass = 2;
    ball->kick({8, 0});
    wait(0.5f);
    // An impulse of 8 on a mass of 2 gives a speed of 4, so 2 units in half a second.
    EXPECT_NEAR(ball->position().x, 2, 0.05f);
    ball->speed = {};
    for (int i = 0; i < 60; i++) {
        ball->push({0, 4});
        game::step();
    }
    // A force of 4 on a mass of 2 speeds it up by 2 a second, and 60 frames are one second.
    EXPECT_NEAR(ball->speed.y, 2, 0.01f);
    setGravity({0, 0});
    ball->gravity = 1;
    wait(0.2f);
    EXPECT_NEAR(ball->speed.y, 2, 0.01f);
}

TEST_F(Bodies, BounceAndRoll) {
    ground->bounce = 1;
    ground->setPosition({0, -1});
    // It falls 2 units in about 0.64 seconds and arrives at some 6.3 units a second; the rest of
    // the time slows its way up to about 4.7.
    wait(0.8f);
    EXPECT_GT(ball->speed.y, 4);

    // Over a line of many parts a wheel rolls without a bump.
    auto road = createObject("road")->add<Edge>();
    std::vector<Vec2> points;
    // 41 points make 40 parts, each one unit long, so the wheel crosses a joint about every eighth
    // of a second.
    for (int i = 0; i <= 40; i++) points.push_back({static_cast<float>(i) - 20, 0});
    road->points = points;
    auto wheel = createObject("wheel");
    wheel->setPosition({-15, 0.5f});
    wheel->add<Circle>();
    auto rolling = wheel->add<Body>();
    rolling->speed = {8, 0};
    // The height is checked in every frame, since a bump at a joint could be over before the end.
    for (int i = 0; i < 120; i++) {
        game::step();
        ASSERT_LT(wheel->position().y, 0.55f) << wheel->position().x;
    }
    EXPECT_GT(wheel->position().x, -5);
    EXPECT_LT(rolling->spin, -90);
}

TEST_F(Bodies, JumpThroughAPlatformAndLandOnIt) {
    // The second round lists the points from right to left, so a platform must let things through
    // from below whichever way its line runs.
    for (float way : {1.f, -1.f}) {
        auto cloud = createObject("cloud")->add<Edge>();
        cloud->points = std::vector<Vec2>{{-3 * way, 0}, {0, 0}, {3 * way, 0}};
        cloud->isPlatform = true;
        // At 0.2 the ball, one unit wide, lies over the joint at 0 and so comes down on both
        // parts.
        ball->object().setPosition({0.2f, -2});
        ball->speed = {0, 9};
        wait(0.6f);
        EXPECT_GT(ball->position().y, 1);
        wait(1.5f);
        EXPECT_NEAR(ball->position().y, 0.5f, 0.03f);
        cloud->object().destroy();
    }
}

TEST_F(Bodies, CanPassOneAnotherOnTheSameGround) {
    auto other = make("other", {0, -3}, {1, 1})->object().add<Body>();
    wait(2);
    EXPECT_NEAR(ball->position().y, -2, 0.05f);
    // The ball lay on the other box; now it sinks through it to the ground, where both share one
    // place.
    ball->meetsBodies = false;
    wait(1);
    EXPECT_NEAR(ball->position().y, -3, 0.05f);
    EXPECT_NEAR(other->position().y, -3, 0.05f);
}

TEST_F(Bodies, EndInTheSamePlaceWithTheSameLuck) {
    auto endOfPlay = [](int before) {
        game::reset();
        // Blocks as large as a `Box` shift where later objects are allocated, so a result that
        // depends on the order of addresses would differ between rounds.
        std::vector<std::string> elsewhere(before, std::string(sizeof(Box), ' '));  // things lie in other memory
        seedRandom(7);
        // Stones 0.3 wide stand 0.25 apart, so they overlap and leave no gaps, only steps of
        // uneven height.
        for (int x = -40; x <= 40; x++) make("stone", {x / 4.f, randomFloat(-5, -4)}, {0.3f, 1});
        make("left", {-11, 0}, {1, 99});
        make("right", {11, 0}, {1, 99});
        std::vector<Ref<Body>> thrown;
        for (int x = -9; x <= 9; x++) thrown.push_back(make("box", {float(x), 0}, {0.7f, 0.7f})->object().add<Body>());
        std::vector<Vec2> places;
        for (int times = 0; times < 10; times++) {
            // Braces fix the order in which the two random numbers are drawn, from left to right,
            // so the same seed gives the same throws.
            for (auto& one : thrown) one->kick({randomFloat(-5, 5), randomFloat(0, 9)});
            wait(2);
        }
        for (auto& one : thrown) places.push_back(one->position());
        return places;
    };
    auto first = endOfPlay(0);
    // Compared without tolerance: even a difference in the last bit would grow with each
    // collision.
    for (int i = 1; i < 10; i++) EXPECT_EQ(endOfPlay(i), first) << i;
}

TEST_F(Bodies, CanBeTinyAndFarFromTheirMiddle) {
    for (float radius : {0.1f, 0.01f, 0.001f}) {
        auto crumb = createObject("crumb")->add<Circle>();
        crumb->radius = radius;
        // The shape hangs far from its object's position, where a tiny circle has very little mass
        // or inertia of its own to reckon with.
        crumb->offset = {9, 3};
        auto body = crumb->object().add<Body>();
        wait(0.5f);
        EXPECT_LT(body->speed.y, -3);
    }
}

TEST_F(Bodies, StandStillWhileHiddenOrAside) {
    wait(0.2f);
    // Taken in mid-fall: both pauses must keep the speed too, so that the fall goes on where it
    // stopped.
    float height = ball->position().y, speed = ball->speed.y;
    ball->hide();
    wait(0.2f);
    ball->show();
    putAside("");
    wait(0.2f);
    takeBack("");
    EXPECT_EQ(ball->position().y, height);
    EXPECT_EQ(ball->speed.y, speed);
    game::step();
    EXPECT_LT(ball->position().y, height);
}

}  // namespace engine_test
