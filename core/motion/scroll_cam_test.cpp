#include "core/motion/scroll_cam.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/scene_components/taps.h"
#include "core/test_app.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace {

/// Carried by hand, and no more than that.
class Parcel : public Component {
public:
    COMPONENT(Parcel, Component)
    void dragged() override { setPosition(pointer().position()); }
};
class Curtain : public Component {
public:
    COMPONENT(Curtain, Component)
    void dragged() override {}
};
class SceneBell : public SceneTap {
public:
    COMPONENT(SceneBell, SceneTap)
    int rung = 0;

protected:
    void answer() override { rung++; }
};

/// A place 40 wide and 20 high, seen through a tablet's window of 13.3 by 10.
struct ScrollCamera : testing::Test {
    TestApp app;
    Ref<Object> eye = createObject("Camera");
    ScrollCam& view = *eye->add<ScrollCam>();
    Vec2 half;

    ScrollCamera() {
        eye->add<Camera>();
        view.from = {-20, -5};
        view.to = {20, 15};
        view.nearest = 3.5f;
        app.wait(0.1f);
        half = mainCamera()->view().size() / 2;
    }
    template <class T>
    Ref<T> put(Vec2 place) {
        auto thing = createObject("Thing");
        thing->setPosition(place);
        thing->add<Box>()->size = Vec2{2, 2};
        return thing->add<T>();
    }
    void push(Vec2 from, Vec2 to) {
        input::fingerDown(0, from);
        app.wait(0.05f);
        for (int i = 1; i <= 10; i++) {
            input::fingerMoved(0, from + (to - from) * (i / 10.f));
            app.wait(1 / 60.f);
        }
    }
    void lift() {
        input::fingerUp(0);
        app.wait(0.05f);
    }
    void expectView(Vec2 middle) {
        EXPECT_NEAR(eye->position().x, middle.x, 0.03f);
        EXPECT_NEAR(eye->position().y, middle.y, 0.03f);
    }
};

}  // namespace

TEST_F(ScrollCamera, AnOpenedPhoneDoesNotLookOverTheEnd) {
    view.lookAt({-20, 0});
    setScreenWidth(2400);
    app.wait(0.1f);
    EXPECT_NEAR(mainCamera()->view().min.x, -20, 0.01f);
}

TEST_F(ScrollCamera, FollowsTheFingerToTheEndsOfThePlace) {
    push({1000, 800}, {784, 692});
    expectView({2, 1});
    lift();
    for (int i = 0; i < 4; i++) push({1400, 1000}, {40, 200}), lift();
    expectView(Vec2{20, 15} - half);
    for (int i = 0; i < 9; i++) push({40, 200}, {1400, 1000}), lift();
    expectView(Vec2{-20, -5} + half);
}

TEST_F(ScrollCamera, TakesWhatIsCarriedAlongItsEdges) {
    put<Parcel>({0, 0});
    push({720, 540}, {1000, 540});
    app.wait(1);
    expectView({0, 0});
    input::fingerMoved(0, {1400, 540});
    app.wait(1);
    EXPECT_NEAR(eye->position().x, view.edgeSpeed, 0.2f);
    app.wait(9);
    expectView({20 - half.x, 0});
    lift();
}

TEST_F(ScrollCamera, StaysWhenWhatTheFingerHoldsStays) {
    put<Curtain>({0, 0});
    push({720, 540}, {1400, 540});
    app.wait(1);
    expectView({0, 0});
}

TEST_F(ScrollCamera, IsPushedAlsoByAFingerThatCameDownOnSomethingToTap) {
    auto bell = put<SceneBell>({0, 0});
    push({720, 540}, {612, 540});
    expectView({1, 0});
    lift();
    EXPECT_EQ(bell->rung, 0) << "it went along below the finger";
    push({620, 540}, {640, 540});
    lift();
    EXPECT_EQ(bell->rung, 1) << "small hands are not that still";
}

TEST_F(ScrollCamera, IsPushedAlsoWhereItHasComeToItsEnd) {
    auto bell = put<SceneBell>({0, 0});
    push({720, 540}, {720, 800});
    lift();
    expectView({0, 0});
    EXPECT_EQ(bell->rung, 0) << "a finger that has moved is no tap";
}

TEST_F(ScrollCamera, GoesAlongWithAHandThatPullsARope) {
    auto bell = put<SceneBell>({0, 0});
    bell->object().add<Grip>();
    push({720, 540}, {612, 540});
    EXPECT_EQ(bell->rung, 1) << "it answers as soon as the finger comes";
    lift();
    EXPECT_EQ(bell->rung, 1);
    expectView({1, 0});
}

TEST_F(ScrollCamera, TwoFingersDrawItNearerAndNeverShowWhatLiesBeyond) {
    eye->setPosition(Vec2{-20, -5} + half);
    auto stretch = [&](float from, float to) {
        for (int id : {0, 1}) input::fingerDown(id, {720 + (id ? from : -from), 540});
        app.wait(0.1f);
        for (int id : {0, 1}) input::fingerMoved(id, {720 + (id ? to : -to), 540});
        app.wait(0.1f);
        for (int id : {0, 1}) input::fingerUp(id);
        app.wait(0.1f);
    };
    stretch(200, 600);
    EXPECT_FLOAT_EQ(mainCamera()->size, 3.5f);
    eye->setPosition({-20, -5});
    stretch(600, 100);
    EXPECT_FLOAT_EQ(mainCamera()->size, 5);
    expectView(Vec2{-20, -5} + half);
}

TEST_F(ScrollCamera, StaysWhereTheGameHasTakenItWhileTwoFingersRest) {
    for (int id : {0, 1}) input::fingerDown(id, {600.f + 200 * id, 540});
    app.wait(0.1f);
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        app.wait(0.1f);
        eye->setPosition({8, 0});
        app.wait(0.1f);
    }
    app.wait(0.1f);
    expectView({8, 0});
}

TEST_F(ScrollCamera, IsPushedByTwoFingersAndByThoseThatAreLeft) {
    auto at = [](int id) { return Vec2{600.f + 200 * id, 540}; };
    for (int id : {0, 1, 2}) input::fingerDown(id, at(id));
    app.wait(0.1f);
    float x = 0;
    for (std::vector<int> down : {std::vector{0, 1, 2}, {0, 2}, {2}}) {
        for (int step = 1; step <= 10; step++) {
            for (int id : down) input::fingerMoved(id, at(id) - Vec2{x * 108 + 10.8f * step, 0});
            app.wait(0.02f);
        }
        expectView({++x, 0});
        input::fingerUp(down.size() == 3 ? 1 : 0);
        app.wait(0.1f);
        expectView({x, 0});
    }
}
