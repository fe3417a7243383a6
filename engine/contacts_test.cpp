#include <gtest/gtest.h>

#include "engine/body.h"
#include "engine/collider.h"

namespace engine_test {

std::string touched;

class Feeler : public Component {
public:
    COMPONENT(Feeler, Component)
    void contactBegan(Collider& other) override { touched += "+" + name() + other.name() + " "; }
    void contactStays(Collider& other) override { touched += "=" + name() + other.name() + " "; }
    void contactEnded(Collider& other) override { touched += "-" + name() + other.name() + " "; }
};

class Taker : public Component {
public:
    COMPONENT(Taker, Component)
    void contactBegan(Collider& other) override { other.hide(); }
};

struct Contacts : testing::Test {
    void SetUp() override {
        touched.clear();
        feeler = make("a", {0, 0});
        feeler->object().add<Feeler>();
        other = make("b", {5, 0});
    }
    void TearDown() override { game::reset(); }
    static Ref<Box> make(const std::string& name, Vec2 place) {
        auto object = createObject(name);
        object->setPosition(place);
        return object->add<Box>();
    }
    /// What was told in one frame.
    static std::string frame() {
        touched.clear();
        game::step();
        return touched;
    }
    Ref<Box> feeler, other;
};

TEST_F(Contacts, BeginStayAndEndAsThingsMove) {
    EXPECT_EQ(frame(), "");
    other->setPosition({0.9f, 0});
    EXPECT_EQ(frame(), "+ab ");
    EXPECT_EQ(frame(), "=ab ");
    feeler->setPosition({-5, 0});
    EXPECT_EQ(frame(), "-ab ");
    EXPECT_EQ(frame(), "");
}

TEST_F(Contacts, ABodyThatBouncesOffWithinAFrameIsTold) {
    auto body = other->object().add<Body>();
    body->gravity = 0;
    feeler->bounce = 1;
    for (float speed : {-3.f, -20.f, -45.f}) {
        other->setPosition({3, 0});
        body->speed = {speed, 0};
        std::string all;
        for (int frames = 0; frames < 90; frames++) all += frame();
        EXPECT_TRUE(all.starts_with("+ab ") && all.ends_with("-ab ")) << speed << ": " << all;
        EXPECT_GT(body->speed.x, 0);
    }
}

TEST_F(Contacts, BothObjectsAreToldAlsoSwitchedOffComponents) {
    other->object().add<Feeler>()->setOn(false);
    other->setPosition({0.9f, 0});
    EXPECT_EQ(frame(), "+ab +ba ");
}

TEST_F(Contacts, BeginAndEndWithTheColliderItself) {
    other->setPosition({0.9f, 0});
    other->setOn(false);
    EXPECT_EQ(frame(), "");
    other->setOn(true);
    EXPECT_EQ(frame(), "+ab ");
    other->setOn(false);
    EXPECT_EQ(frame(), "-ab ");
    other->setOn(true);
    frame();
    other->hide();
    EXPECT_EQ(frame(), "-ab ");
    other->show();
    frame();
    other->destroy();
    EXPECT_EQ(frame(), "-ab ") << "told while the other can still be asked";
    EXPECT_EQ(frame(), "");
}

TEST_F(Contacts, WhoTakesSomethingAwayIsTheLastThatMeetsIt) {
    feeler->object().add<Taker>();
    make("c", {0.8f, 0})->object().add<Feeler>();
    feeler->setPosition({-0.8f, 0});
    frame();
    other->setPosition({0, 0});
    EXPECT_EQ(frame(), "+ab -ab ");
    other->show();
    feeler->hide();
    EXPECT_EQ(frame(), "+cb ") << "it can be met again";
}

TEST_F(Contacts, StandStillWithTheTime) {
    other->setPosition({0.9f, 0});
    stopTime();
    EXPECT_EQ(frame(), "");
    startTime();
    EXPECT_EQ(frame(), "+ab ");
}

}  // namespace engine_test
