#include "core/helpers/helpers.h"

#include <gtest/gtest.h>

#include "core/helpers/draw.h"
#include "core/unused/touch_tracker.h"
#include "engine/camera.h"
#include "engine/collider.h"

TEST(Helpers, PartsOfAList) {
    std::vector<int> list{1, 2, 3, 4};
    EXPECT_EQ(subArray(list, 1, 3), (std::vector{2, 3}));
    EXPECT_EQ(subArray(list, 2, 2), std::vector<int>{});
    EXPECT_FALSE(subArray(list, 3, 2));
    EXPECT_FALSE(subArray(list, 2, 5));
    EXPECT_FALSE(subArray(list, -1, 2));
}

TEST(Helpers, WhatIsDrawnIsDifferentEachTime) {
    for (int round = 0; round < 20; round++) {
        auto drawn = draw(5, 4);
        int last = drawOther(5, drawn);
        drawn.push_back(last);
        std::ranges::sort(drawn);
        EXPECT_EQ(drawn, (std::vector{0, 1, 2, 3, 4}));
    }
}

TEST(Helpers, EmailAddresses) {
    for (auto good : {"a@b.de", "first.last-x_1@my-school.co.uk", "a@b.com", "klein@schule.example", "a+b@c.school.town.info"})
        EXPECT_TRUE(isEmailAddress(good)) << good;
    for (auto bad : {"", "a", "@b.de", "a@b", "a@.info", "a@b.info.", "a@b.c", "a@@b.de", "a@b@c.de", "a b@c.de", "a@b.de ",
                     "a@.de", "a@b..de"})
        EXPECT_FALSE(isEmailAddress(bad)) << bad;
}

namespace {

std::string story;

class Bell : public TouchTarget {
public:
    COMPONENT(Bell, TouchTarget)
    void onTouchDown(Vec2) override { story += name() + " down "; }
    void onTouchUp(Vec2) override { story += name() + " up "; }
    void onTouchDrag(Vec2) override { story += name() + " drag "; }
    void onTouchExit(Vec2) override { story += name() + " exit "; }
    void onTouchEnter(Vec2) override { story += name() + " enter "; }
};

struct FingerCalls : testing::Test {
    void SetUp() override {
        game::reset();
        createObject("Camera")->add<Camera>();
        createObject("Dispatcher")->add<TouchTracker>();
        addBell("A", {-3, 0});
        addBell("B", {3, 0});
        next();
    }
    void TearDown() override { game::reset(); }
    static void addBell(const char* name, Vec2 place) {
        auto bell = createObject(name);
        bell->setPosition(place);
        bell->add<Box>()->size = Vec2{2, 2};
        bell->add<Bell>();
    }
    static Vec2 at(float x) { return mainCamera()->toScreen({x, 0}); }
    static std::string next() {
        story.clear();
        game::step();
        return story;
    }
};

}  // namespace

TEST_F(FingerCalls, EachFingerHasItsOwnStory) {
    input::fingerDown(1, at(-3));
    EXPECT_EQ(next(), "A down A enter ");
    input::fingerDown(2, at(3));
    EXPECT_EQ(next(), "B down B enter ");
    input::fingerMoved(2, at(3.2f));
    EXPECT_EQ(next(), "B drag ");
    input::fingerUp(1);
    EXPECT_EQ(next(), "A up A exit ");
    EXPECT_EQ(next(), "");
    input::fingerUp(2);
    EXPECT_EQ(next(), "B up B exit ");
}

TEST_F(FingerCalls, SlidingEntersAndLeaves) {
    input::fingerDown(1, at(-3));
    next();
    input::fingerMoved(1, at(3));
    EXPECT_EQ(next(), "A drag A exit B enter ");
    input::fingerUp(1);
    EXPECT_EQ(next(), "B up B exit ");

    input::fingerDown(1, at(0));
    EXPECT_EQ(next(), "");
    input::fingerMoved(1, at(3));
    EXPECT_EQ(next(), "B enter ");
    input::fingerMoved(1, at(3.1f));
    EXPECT_EQ(next(), "") << "it came down elsewhere";
    input::fingerUp(1);
    EXPECT_EQ(next(), "B exit ");
}

TEST_F(FingerCalls, APauseLetsAllGo) {
    input::fingerDown(1, at(-3));
    next();
    game::pause(true);
    game::pause(false);
    input::fingerDown(1, at(3));
    EXPECT_EQ(next(), "A up A exit B down B enter ");
}
