#include "engine/figure.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/figures/texts.h"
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
        auto figure = add(name, "idle");
        std::vector<std::string> feet;
        for (auto& leg : figure->puppet().skeleton().legs()) feet.push_back(figure->puppet().skeleton().joints()[leg.end].name);
        // The lowest of heel, middle and toes
        auto soleOf = [&](const std::string& foot) {
            auto& space = figure->pointSpace(foot);
            return std::min({space({-0.2f, -0.16f}).y, space({0, -0.18f}).y, space({0.22f, -0.16f}).y});
        };
        std::map<std::string, float> ground, before;
        for (auto& foot : feet) ground[foot] = soleOf(foot);

        figure->get<Animator>()->play("walk");
        steps(60);
        float slowest = 100, fastest = 0;
        for (int frame = 0; frame < 60; frame++) {
            game::step();
            bool isStanding = false;
            for (auto& foot : feet) {
                Vec2 ankle = figure->point(foot);
                float height = soleOf(foot) - ground[foot], level = figure->pointSpace(foot).direction({1, 0}).direction().y;
                bool isDown = height < 0.02f, isFlat = isDown && std::abs(level) < 0.02f;
                EXPECT_GT(height, -0.05f) << name << " sinks into the ground in frame " << frame;
                isStanding |= isDown;
                if (isFlat && before.contains(foot)) {
                    slowest = std::min(slowest, before[foot] - ankle.x);
                    fastest = std::max(fastest, before[foot] - ankle.x);
                }
                before.erase(foot);
                if (isFlat) before[foot] = ankle.x;
            }
            EXPECT_TRUE(isStanding) << name << " flies in frame " << frame;
        }
        EXPECT_GT(slowest, 0) << name << " slides back";
        EXPECT_LT(fastest, 1.2f * slowest) << name << " slides";
        game::reset();
    }
}

}  // namespace
