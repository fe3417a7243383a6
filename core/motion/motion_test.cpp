/*
 * Drives movers, swipes, scenery and falling things frame by frame and checks where they stand or
 * what they tell. Each test builds its objects in a game that was just reset, sets their fields
 * and goes on with wait() or single steps. Touches are fed in with a step after each, so that a
 * frame can see them. Many waits end a little before or after an expected arrival, because a step
 * may fall on either side of it.
 */
#include <gtest/gtest.h>

#include "core/motion/camera_parallax.h"
#include "core/motion/falling.h"
#include "core/motion/move_object.h"
#include "core/motion/swipe.h"
#include "core/unused/movement_path.h"
#include "core/unused/swipe.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace {

struct Movers : testing::Test {
    void SetUp() override { game::reset(); }
    void TearDown() override { game::reset(); }
    static void wait(float seconds) {
        // 60 steps make a second, so wait(0.5f) is 30 frames.
        for (int i = 0; i < std::lround(seconds * 60); i++) game::step();
    }
    static Ref<MoveObject> mover(Vec2 to, float speed) {
        auto made = createObject("Mover")->add<MoveObject>();
        made->newPosition = to;
        made->speed = speed;
        made->isMoving = true;
        return made;
    }
};

}  // namespace

// At 2 units a second the way to x 2 takes 1 second: half is done after 0.5, all of it after 1.1.
// The relative run then adds distanceX to the place reached, which makes 3.
TEST_F(Movers, GoToTheirEndAndStop) {
    auto cloud = mover({2, 0}, 2);
    wait(0.5f);
    EXPECT_NEAR(cloud->position().x, 1, 0.01f);
    wait(0.6f);
    EXPECT_EQ(cloud->position(), (Vec2{2, 0}));
    EXPECT_FALSE(cloud->isMoving);
    cloud->isRelativeMovement = true;
    cloud->distanceX = 1;
    cloud->startAgain();
    wait(0.6f);
    EXPECT_EQ(cloud->position(), (Vec2{3, 0}));
}

// Each leg is 1 unit long and takes 0.5 seconds, so two rounds take about 2. After 0.75 seconds
// `first` is half way back, and after 2.15 it rests at its start, while `second`, with a count of
// 0, goes on.
TEST_F(Movers, GoThereAndBackAsOftenAsAsked) {
    auto first = mover({1, 0}, 2), second = mover({1, 0}, 2);
    first->loop = second->loop = true;
    first->loopCount = 2;
    first->reverse = true;
    wait(0.75f);
    EXPECT_NEAR(first->position().x, 0.5f, 0.1f);
    EXPECT_EQ(first->object().flip().y, 180) << "faces the way it goes";
    second->startAgain();  // must not confuse the other
    wait(1.4f);
    EXPECT_EQ(first->position(), (Vec2{0, 0}));
    EXPECT_FALSE(first->isMoving);
    EXPECT_TRUE(second->isMoving);
    first->startAgain();
    // Without the refilled count it would stop in its next frame; 1.9 seconds end just before the
    // second round does.
    wait(1.9f);
    EXPECT_TRUE(first->isMoving) << "the full count again";
}

TEST_F(Movers, VisitThePointsOfTheirPath) {
    struct Case {
        MovementPath::Kind kind;
        int cycles;
        std::string way;
    };
    // A, B and C stand at (0, 0), (1, 1) and (2, 0). Two linear cycles go there and back twice,
    // one loop goes from C straight to A.
    for (auto& [kind, cycles, way] : {Case{MovementPath::linear, 2, "ABCBABCBA"}, Case{MovementPath::loop, 1, "ABCA"}}) {
        game::reset();
        auto path = createObject("Path");
        path->hide();
        for (char name : {'A', 'B', 'C'})
            createObject(std::string(1, name), path)->setPosition({static_cast<float>(name - 'A'), name == 'B' ? 1.f : 0.f});
        auto points = path->add<MovementPath>();
        points->pathType = kind;
        points->cycleCount = cycles;
        path->show();
        auto train = createObject("Train")->add<FollowPath>();
        train->way = points;
        train->speed = 6;
        train->maxDistanceToGoal = 0.01f;
        std::string visited;
        // The first two frames run whatever isMoving says, and 300 frames, 5 seconds, are the
        // limit if the train never stops.
        for (int i = 0; i < 300 && (i < 2 || train->isMoving); i++) {
            game::step();
            for (Object* point : path->children())
                if (distance(point->position(), train->position()) < 0.01f && !visited.ends_with(point->name))
                    visited += point->name;
        }
        EXPECT_EQ(visited, way);
        EXPECT_FALSE(train->isMoving);
        train->startAgain();
        wait(0.1f);
        EXPECT_TRUE(train->isMoving);
    }
}

TEST_F(Movers, SwipesAreLongAndLevel) {
    createObject("Camera")->add<Camera>();
    auto swipe = createObject("Swipe")->add<Swipe>();
    swipe->enableSwipe = true;
    struct Case {
        Vec2 way;
        bool left, right;
    };
    // The cases lie on both sides of the limits: 160 aside is a swipe, 150 is too short, and 160
    // aside with 170 across is not level enough.
    for (auto& [way, left, right] : {Case{{-160, 20}, true, false}, Case{{160, -20}, false, true}, Case{{150, 0}, false, false},
                                     Case{{160, 170}, false, false}}) {
        input::fingerDown(1, {700, 500});
        game::step();
        input::fingerMoved(1, Vec2{700, 500} + way);
        game::step();
        EXPECT_EQ(swipe->swipeLeft, left);
        EXPECT_EQ(swipe->swipeRight, right);
        input::fingerUp(1);
        game::step();
        // Lifting the finger has to clear both flags, or one swipe would still be seen in later
        // frames.
        EXPECT_FALSE(swipe->swipeLeft || swipe->swipeRight);
    }
}

TEST_F(Movers, OneSwipeIsToldForEachPress) {
    createObject("Camera")->add<Camera>();
    auto listener = createObject("Swipe")->add<SwipeListener>();
    std::string story;
    listener->onSwipeLeft.add(listener.get(), [&] { story += "left "; });
    listener->onSwipeRight.add(listener.get(), [&] { story += "right "; });
    listener->offsetY = 0.2f;
    auto swipe = [&](Vec2 from, std::vector<float> places) {
        input::fingerDown(1, from);
        game::step();
        for (float x : places) {
            input::fingerMoved(1, {x, from.y});
            game::step();
        }
        input::fingerUp(1);
        game::step();
        // Hands out the story and empties it, so that each call tells of its own press.
        return std::exchange(story, "");
    };
    // Once left is told, going further left and then back to 1400 in the same press must add
    // nothing.
    EXPECT_EQ(swipe({1000, 500}, {700, 500, 300, 1400}), "left ");
    EXPECT_EQ(swipe({300, 500}, {700, 800}), "right ");
    EXPECT_EQ(swipe({300, 200}, {900}), "") << "begins in the lower margin";
}

TEST_F(Movers, SceneryRepeatsItselfBehindTheCamera) {
    auto camera = createObject("Camera"), hill = createObject("Hill");
    Texture texture(200, 100);
    hill->add<Sprite>()->picture = Picture::from(texture, 100);  // 2 wide
    auto parallax = hill->add<CameraParallax>();
    parallax->cam = camera;
    // The camera goes 40 units at a parallaxEffect of 0.5, so the scenery falls 20 behind. With a
    // length of 2 - 0.05 = 1.95 it has to jump ten times on the way.
    for (int way = 0; way <= 40; way++) {
        camera->setPosition({static_cast<float>(way), 0});
        wait(0.1f);
        for (float side : {-1.f, 0.f, 1.f}) {
            float seen = camera->position().x + side;
            // The picture is 2 wide, so a centre within 1 of the spot means that the spot is
            // covered.
            auto isThere = [&](auto& one) { return std::abs(one->position().x - seen) <= 1; };
            EXPECT_TRUE(std::ranges::any_of(findAll<Sprite>(), isThere)) << way << " and " << side;
        }
    }
}

TEST_F(Movers, ThingsFallUntilToldToStop) {
    auto cloud = createObject("Cloud");
    auto rain = cloud->add<FallingObjects>();
    // The end and speed given here don't matter, since drop() sets both in each copy, but isMoving
    // has to be on in the template: drop() leaves it alone.
    auto drop = mover({9, 0}, 0.01f)->objectPointer();
    createObject("Picture", Ref<Object>(drop))->add<Sprite>();
    rain->thingTemplate = drop;
    rain->pictures = {Picture::from(Texture(10, 10))};
    wait(1);
    EXPECT_EQ(cloud->children().size(), 0u) << "without a time of its own it waits";
    rain->begin();
    rain->begin();
    // Drops at 0, 0.5 and 1 second make 3 things; if the second begin() had started another
    // routine, there would be 6.
    wait(1.2f);
    EXPECT_EQ(cloud->children().size(), 3u);
    // Even at the slowest speed, 2, and on the widest slant, 12 aside to 12 down, a thing sinks
    // about 1.4 a second, so the first is more than 1 lower by now.
    EXPECT_LT(cloud->child(size_t(0))->position().y, rain->startPositionY - 1);
    rain->stop();
    wait(2);
    EXPECT_EQ(cloud->children().size(), 3u);
}
