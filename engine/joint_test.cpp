#include "engine/joint.h"

#include <gtest/gtest.h>

#include "engine/collider.h"

namespace engine_test {

struct Joints : testing::Test {
    void TearDown() override { game::reset(); }
    static void wait(float seconds) {
        for (int i = 0; i < seconds * 60; i++) game::step();
    }
    template <class Shape>
    static Ref<Body> make(const std::string& name, Vec2 place, Ref<Object> parent = nullptr) {
        auto object = createObject(name, parent);
        object->setPosition(place);
        object->add<Shape>()->friction = 1;
        return object->add<Body>();
    }
    struct Car {
        Ref<Body> body = make<Box>("car", {0, 0.6f});
        std::vector<Ref<WheelJoint>> joints;
        Car() {
            body->get<Box>()->size = Vec2{3, 0.5f};
            for (float x : {-1.f, 1.f}) {
                auto wheel = make<Circle>("wheel", {x, 0}, body);
                wheel->mass = 0.2f;
                auto joint = body->object().add<WheelJoint>();
                joint->to = wheel;
                joints.push_back(joint);
            }
        }
        Ref<Body> wheel(int i) { return joints.at(i)->to; }
    };
    static void layRoad() {
        auto road = make<Box>("road", {0, -1});
        road->kind = BodyKind::still;
        road->get<Box>()->size = Vec2{200, 1};
    }
};

TEST_F(Joints, AHingeLetsThemSwingAboutItsPin) {
    auto post = make<Box>("post", {0, 3});
    post->kind = BodyKind::still;
    auto sign = make<Box>("sign", {2, 3});
    auto pin = post->object().add<Hinge>();
    pin->to = sign;
    float lowest = 3;
    for (int i = 0; i < 120; i++) {
        game::step();
        ASSERT_NEAR(distance(sign->position(), {0, 3}), 2, 0.02f);
        lowest = std::min(lowest, sign->position().y);
    }
    EXPECT_NEAR(lowest, 1, 0.05f);

    pin->setOn(false);
    wait(1);
    EXPECT_LT(sign->position().y, -1) << "nothing holds it";
    sign->setPosition({0, 2});
    sign->speed = {};
    sign->spin = 0;
    pin->setOn(true);
    wait(0.5f);
    EXPECT_NEAR(distance(sign->position(), {0, 2}), 0, 0.02f) << "tied as they stand now";
}

TEST_F(Joints, AMotorDrivesACarOnSprings) {
    layRoad();
    Car car;
    wait(1);
    EXPECT_NEAR(car.body->position().y, 0.6f, 0.15f) << "the springs carry it";
    EXPECT_NEAR(car.body->position().x, 0, 0.05f);

    for (auto& joint : car.joints) {
        joint->motorSpeed = -720;
        joint->motorTorque = 5;
    }
    wait(3);
    float fast = 720 * 0.01745f * 0.5f;
    EXPECT_NEAR(car.body->speed.x, fast, 0.3f);
    EXPECT_NEAR(car.wheel(0)->spin, -720, 30);
    EXPECT_NEAR(distance(car.wheel(1)->position(), car.body->position()), std::hypot(1.f, 0.6f), 0.15f)
        << "the wheels come along";

    for (auto& joint : car.joints) joint->motorTorque = 0;
    wait(1);
    EXPECT_GT(car.body->speed.x, fast * 0.8f) << "it rolls on";
    for (auto& joint : car.joints) {
        joint->motorSpeed = 0;
        joint->motorTorque = 5;
    }
    wait(3);
    EXPECT_NEAR(car.body->speed.x, 0, 0.05f) << "a motor that wants to stand is a brake";
}

TEST_F(Joints, ACarCanBePutSomewhereElse) {
    layRoad();
    Car car;
    wait(1);
    car.body->object().setPosition({20, 0.6f});
    wait(0.5f);
    EXPECT_NEAR(car.wheel(0)->position().x, 19, 0.05f);
    EXPECT_NEAR(car.wheel(1)->position().x, 21, 0.05f);
}

TEST_F(Joints, EndWithEitherBody) {
    for (bool isFirst : {true, false}) {
        auto one = make<Box>("one", {0, 3}), other = make<Box>("other", {2, 3});
        one->object().add<Hinge>()->to = other;
        wait(0.1f);
        (isFirst ? one : other)->destroy();
        wait(0.5f);
        EXPECT_LT((isFirst ? other : one)->speed.y, -4) << "the other one falls alone";
    }
}

}  // namespace engine_test
