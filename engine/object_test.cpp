#include "engine/object.h"

#include <gtest/gtest.h>

#include "engine/game.h"
#include "engine/log.h"

namespace engine_test {

std::vector<std::string> story;
void tell(const std::string& what) { story.push_back(what); }

class Teller : public Component {
public:
    COMPONENT(Teller, Component, mark, other)
    std::string mark;
    Ref<Object> other;
    int count = 0;
    void created() override { tell(mark + " created"); }
    void enabled() override { tell(mark + " enabled"); }
    void started() override { tell(mark + " started"); }
    void disabled() override { tell(mark + " disabled"); }
    void destroyed() override { tell(mark + " destroyed"); }
};
class TellingManager : public Manager {
public:
    MANAGER(TellingManager, Manager)
    void created() override { tell("manager created"); }
    void started() override { tell("manager started"); }
    void frame() override { tell("manager frame"); }
};
class Framed : public Component {
public:
    COMPONENT(Framed, Component)
    void frame() override { tell("frame"); }
};
class Failing : public Component {
public:
    COMPONENT(Failing, Component)
    void frame() override { throw std::runtime_error("oh no"); }
};
/// Lets the first thing below it fall as it goes.
class Shaken : public Component {
public:
    COMPONENT(Shaken, Component)
    void destroyed() override { object().child(0)->setParent(nullptr); }
};

struct Objects : testing::Test {
    void SetUp() override { story.clear(); }
    void TearDown() override {
        game::reset();
        setLogListener({});
    }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
};

TEST_F(Objects, HandlesReadAsNoneWhenTheirThingIsGone) {
    Ref<Object> ball = createObject("Ball");
    Ref<Teller> teller = ball->add<Teller>();
    ball->destroy();
    EXPECT_TRUE(ball) << "until the end of the frame";
    EXPECT_FALSE(findObject("Ball"));
    steps(1);
    EXPECT_FALSE(ball);
    EXPECT_TRUE(teller == nullptr);
    EXPECT_THROW(teller->count++, GoneError);
    try {
        findObject("RedBasket")->hide();
        FAIL() << "there is none";
    } catch (const GoneError& failure) {
        EXPECT_NE(std::string(failure.what()).find("RedBasket"), std::string::npos) << failure.what();
    }
    Ref<Object> next = createObject("Next");  // may live where the ball lived
    EXPECT_FALSE(ball);
    EXPECT_FALSE(ball == next);
}

TEST_F(Objects, WhatLeavesWithItsParentGoesAlsoWhenItIsTakenAway) {
    Ref<Object> tree = createObject("Tree"), apple = createObject("Apple", tree);
    tree->destroy();
    apple->setParent(nullptr);
    steps(1);
    EXPECT_FALSE(apple) << "nobody could find or see it any more";

    tree = createObject("Tree"), apple = createObject("Apple", tree);
    tree->add<Shaken>();
    tree->destroy();
    steps(1);
    EXPECT_FALSE(apple);
    EXPECT_FALSE(findObject("Apple")) << "nothing is left of it in the scene";
}

TEST_F(Objects, HiddenOnesAreCreatedWhenFirstShown) {
    Ref<Object> house = createObject("House");
    house->hide();
    house->add<Teller>()->mark = "door";
    house->add<Teller>()->remove();
    steps(1);
    EXPECT_TRUE(story.empty()) << "what was never created is not destroyed either";
    house->show();
    EXPECT_EQ(story, (std::vector<std::string>{"door created", "door enabled"}));
    steps(1);
    house->hide();
    house->show();
    house->destroy();
    steps(1);
    EXPECT_EQ(story, (std::vector<std::string>{"door created", "door enabled", "door started", "door disabled", "door enabled",
                                               "door disabled", "door destroyed"}));
}

TEST_F(Objects, ManagersStartLastAndTheirFramesComeFirst) {
    Ref<Object> home = createObject("Home");
    home->hide();
    home->add<TellingManager>();
    home->add<Teller>()->mark = "a";
    home->add<Framed>();
    home->show();
    steps(1);
    EXPECT_EQ(story, (std::vector<std::string>{"manager created", "a created", "a enabled", "a started", "manager started",
                                               "manager frame", "frame"}));
    EXPECT_TRUE(TellingManager::instance);
    home->destroy();
    EXPECT_FALSE(TellingManager::instance);
}

TEST_F(Objects, CopiesTakeFieldsAndPointIntoThemselves) {
    Ref<Object> cart = createObject("Cart"), wheel = createObject("Wheel", cart), road = createObject("Road");
    auto onCart = cart->add<Teller>(), onWheel = wheel->add<Teller>();
    onCart->mark = "cart";
    onCart->other = wheel;
    onCart->count = 7;
    onWheel->other = road;
    onWheel->setOn(false);
    cart->setPosition({2, 1});
    auto twin = copy(onCart);
    EXPECT_EQ(twin->mark, "cart");
    EXPECT_EQ(twin->count, 0) << "only declared fields";
    EXPECT_EQ(twin->name(), "Cart");
    EXPECT_EQ(twin->position(), (Vec2{2, 1}));
    EXPECT_TRUE(twin->other == twin->object().child("Wheel"));
    EXPECT_TRUE(twin->other->get<Teller>()->other == road);
    EXPECT_FALSE(twin->other->get<Teller>()->isOn());
}

TEST_F(Objects, PlacesTurnsAndScalesGoThroughTheTree) {
    Ref<Object> ship = createObject("Ship"), flag = createObject("Flag", ship);
    ship->setPosition({3, 1});
    ship->setLocalTurn(90);
    ship->setLocalScale({2, 2});
    flag->setLocalPosition({1, 0});
    EXPECT_NEAR(distance(flag->position(), {3, 3}), 0, 1e-5);
    flag->setParent(nullptr);
    EXPECT_NEAR(distance(flag->position(), {3, 3}), 0, 1e-5);
    EXPECT_NEAR(flag->turn(), 90, 1e-4);
    EXPECT_EQ(flag->scale(), (Vec2{2, 2}));
    ship->setLocalScale({0, 0});
    flag->setParent(ship);
    EXPECT_TRUE(std::isfinite(flag->localPosition().x)) << "a scale of 0 counts as 1 where it divides";
}

TEST_F(Objects, BelowAMirroredOneTurnsGoTheOtherWay) {
    Ref<Object> dog = createObject("Dog"), bone = createObject("Bone", dog);
    dog->setLocalScale({-1, 1});
    dog->setLocalTurn(20);
    bone->setLocalTurn(30);
    EXPECT_NEAR(bone->turn(), -10, 1e-4);
    Vec2 end = bone->world()({1, 0});
    bone->setParent(nullptr);
    EXPECT_NEAR(distance(bone->world()({1, 0}), end), 0, 1e-5) << "it is taken as it lies";
    bone->setParent(dog);
    bone->setTurn(45);
    EXPECT_NEAR(bone->turn(), 45, 1e-4);
}

TEST_F(Objects, AFailureIsLoggedAndTheRestGoesOn) {
    std::string logged;
    setLogListener([&](std::string_view line) { logged += line; });
    Ref<Object> bad = createObject("Bad");
    bad->add<Failing>();
    bad->add<Framed>();
    steps(1);
    EXPECT_NE(logged.find("Bad Failing: oh no"), logged.npos) << logged;
    EXPECT_EQ(story.size(), 1u);
}

class Sleeper : public Component {
public:
    COMPONENT(Sleeper, Component)
    int at = 0;
    uint64_t movedAt = 0, wokeAt = 0;
    void begin() { run(sleep()); }
    Routine inner() {
        at = 1;
        co_await seconds(0.1f);
        at = 2;
    }
    Routine sleep() {
        co_await inner();
        co_await nextFrame();
        at = 3;
    }
    void race() {
        move(this, {5, 0}, 0.5f).then([this] { movedAt = frameCount(); });
        run(wake());
    }
    Routine wake() {
        co_await seconds(0.5f);
        EXPECT_EQ(position(), (Vec2{5, 0}));
        wokeAt = frameCount();
    }
    void hideAndGoOn() { run(hiding()); }
    Routine hiding() {
        hide();
        at = 10;
        co_await nextFrame();
        at = 11;
    }
};

TEST_F(Objects, RoutinesGoOnFrameByFrame) {
    auto sleeper = createObject("Sleeper")->add<Sleeper>();
    sleeper->begin();
    EXPECT_EQ(sleeper->at, 1) << "runs at once up to its first wait";
    steps(5);
    EXPECT_EQ(sleeper->at, 1);
    steps(1);
    EXPECT_EQ(sleeper->at, 2);
    steps(1);
    EXPECT_EQ(sleeper->at, 3);
    sleeper->hideAndGoOn();
    steps(3);
    EXPECT_EQ(sleeper->at, 10) << "hiding ends a routine at its next wait";
}

TEST_F(Objects, AMoveHasEndedWhenAnEquallyLongWaitGoesOn) {
    auto sleeper = createObject("Sleeper")->add<Sleeper>();
    steps(1);
    sleeper->race();
    steps(29);
    EXPECT_EQ(sleeper->movedAt, 0u);
    steps(1);
    EXPECT_EQ(sleeper->movedAt, frameCount());
    EXPECT_EQ(sleeper->wokeAt, frameCount());
}

}  // namespace engine_test
