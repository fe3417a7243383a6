#include "engine/figure.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "tools/workshop/figures/content.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/pictures/library.h"

namespace {

struct Figures : testing::Test {
    void SetUp() override {
        figures::copyTexts(content.path);
        setContentFolder(content.path);
        preparePuppet = figures::prepare;
    }
    void TearDown() override {
        game::reset();
        preparePuppet = {};
        setContentFolder({});
    }
    static Ref<Figure> add(const std::string& name, const std::string& state) {
        auto object = createObject(name);
        auto figure = object->add<Figure>();
        figure->figure.puppet = Puppet::named(name);
        object->add<Animator>()->play(state);
        game::step();
        return figure;
    }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
    TestFolder content;
};

TEST_F(Figures, WhatIsPutOnAPointFollowsThroughAMirroredFigure) {
    auto plain = add("dara", "idle"), mirrored = add("dara", "idle");
    mirrored->object().setLocalScale({-2, 2});
    mirrored->setPosition({5, 1});
    auto pear = createObject("Pear", mirrored);
    pear->setLocalPosition({});
    pear->add<OnPoint>()->point = "hand_r";
    for (auto& figure : {plain, mirrored}) figure->get<Animator>()->play("wave");
    steps(30);
    Vec2 hand = plain->point("hand_r"), other = mirrored->point("hand_r");
    EXPECT_GT(hand.x, 0.7f);
    EXPECT_GT(hand.y, 1);
    EXPECT_NEAR(other.x, 5 - 2 * hand.x, 0.1) << "but for what each of them does by itself";
    EXPECT_NEAR(other.y, 1 + 2 * hand.y, 0.1);
    EXPECT_NEAR(distance(pear->position(), other), 0, 1e-4);
}

TEST_F(Figures, AOneShotGoesBackToRestAndACopyPlaysOnItsOwn) {
    auto figure = add("zaz", "idle");
    auto animator = figure->get<Animator>();
    animator->play("happy");
    steps(20);
    auto twin = copy(figure);
    EXPECT_GT(figure->point("hand_l").y, 1.2f);
    animator->play("idle");
    steps(60);
    EXPECT_LT(figure->point("hand_l").y, 1);
    EXPECT_EQ(twin->get<Animator>()->state(), "happy");
    steps(60);
    EXPECT_EQ(twin->get<Animator>()->state(), "idle");
}

/// While a sole is on the ground, the ground passes under it evenly; and there is always one that stands.
TEST_F(Figures, NobodySlidesOrFliesWhileWalking) {
    for (auto name : {"dara", "tuvo", "kitten", "ben", "ada", "bones", "cow", "mouse", "horse"}) {
        auto puppet = Puppet::named(name);
        auto& skeleton = puppet->skeleton();
        std::vector<Bend> bends = skeleton.pose({}).bends;
        std::vector<Affine> joints;
        // The lowest of heel, middle and toes
        auto soleOf = [&](const Skeleton::Limb& leg) {
            auto& foot = joints[leg.end];
            return std::min({foot({-0.2f, -0.16f}).y, foot({0, -0.18f}).y, foot({0.22f, -0.16f}).y});
        };
        std::map<int, float> ground, before;
        puppet->proportions().place(bends, joints);
        for (auto& leg : skeleton.legs()) ground[leg.end] = soleOf(leg);

        auto walk = Repertoire::of(puppet->movementTexts()).find("walk");
        float slowest = 100, fastest = 0;
        for (float time = 0; time < walk->movement.length; time += 1 / 60.f) {
            walk->poses(skeleton).at(time, bends);
            puppet->proportions().place(bends, joints);
            bool isStanding = false;
            for (auto& leg : skeleton.legs()) {
                auto& foot = joints[leg.end];
                float height = soleOf(leg) - ground[leg.end];
                bool isDown = height < 0.02f, isFlat = isDown && std::abs(foot.direction({1, 0}).direction().y) < 0.02f;
                isStanding |= isDown;
                EXPECT_GT(height, -0.03f) << name << " sinks into the ground after " << time;
                if (isFlat && before.contains(leg.end)) {
                    slowest = std::min(slowest, before[leg.end] - foot.tx);
                    fastest = std::max(fastest, before[leg.end] - foot.tx);
                }
                before.erase(leg.end);
                if (isFlat) before[leg.end] = foot.tx;
            }
            EXPECT_TRUE(isStanding) << name << " flies after " << time;
        }
        EXPECT_LT(fastest, 1.2f * slowest) << name << " slides";
    }
}

}  // namespace
