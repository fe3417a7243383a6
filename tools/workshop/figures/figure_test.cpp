#include "engine/figure.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/animator.h"
#include "engine/content.h"
#include "engine/test_folder.h"
#include "tools/workshop/figures/content.h"
#include "tools/workshop/figures/prepare.h"
#include "tools/workshop/pictures/drawing.h"

namespace {

struct Figures : testing::Test {
    void SetUp() override {
        figures::copyTexts(content.path);
        setContentFolder(content.path);
        preparePuppet = figures::prepare;
        onMissingPicture = [](const std::string& name) { return pictures::draw(name, 20); };
    }
    void TearDown() override {
        game::reset();
        preparePuppet = {};
        onMissingPicture = {};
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

TEST_F(Figures, KnowOnlyWhatTheirPartsArePaintedWith) {
    EXPECT_NO_THROW(figures::prepare("dara fur=coral"));
    EXPECT_THROW(figures::prepare("dara furr=coral"), ContentError);
    EXPECT_THROW(figures::prepare("dara fur=corall"), ContentError);
}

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

TEST_F(Figures, HandsReachTheMouthInEveryBuild) {
    for (auto name : {"dara", "tuvo", "frog", "kitten", "mia", "ada", "robot"}) {
        auto figure = add(name, "bite");
        steps(28);
        EXPECT_LT(distance(figure->point("hand_r"), figure->point("mouth")), 0.55f) << name;
        game::reset();
    }
}

TEST_F(Figures, WhoSitsStaysSeatedAndAStoryGoesFromMovementToMovement) {
    auto child = add("ben", "sit_happy");
    steps(20);
    float seat = child->point("seat").y;
    EXPECT_LT(seat, 0.3f);
    EXPECT_GT(child->point("hand_l").y, 1);
    steps(30);
    EXPECT_NEAR(child->point("seat").y, seat, 0.02f) << "though he would jump if he stood";

    auto dara = add("dara", "run_away_scared");
    steps(40);
    EXPECT_NEAR(dara->point("hips").x, 0, 0.2f) << "she is startled first";
    steps(100);
    EXPECT_GT(dara->point("hips").x, 8) << "and then runs out of the picture by herself";
    EXPECT_EQ(dara->get<Animator>()->state(), "run_away_scared");
}

TEST_F(Figures, ClothesComeOffAndFiguresChange) {
    auto figure = add("dara", "idle");
    float hat = figure->bounds().max.y;
    figure->takeOff("bobble");
    steps(1);
    EXPECT_LT(figure->bounds().max.y, hat - 0.2f);
    figure->wear("bobble");
    EXPECT_NEAR(figure->bounds().max.y, hat, 0.05f);
    float tip = figure->bounds().size().x;
    figure->takeOff("ear_r");
    figure->takeOff("ear_l");
    EXPECT_LT(figure->bounds().size().x, tip - 0.3f) << "any joint can be hidden, too";
    figure->become("tuvo");
    steps(1);
    EXPECT_EQ(figure->figureName(), "tuvo");
    EXPECT_TRUE(figure->get<Animator>()->knows("spray"));
    figure->get<Animator>()->play("spray");
    figure->become("fish");
    steps(1);
    EXPECT_EQ(figure->get<Animator>()->state(), "idle") << "no fish sprays water";
}

TEST_F(Figures, WearsWhatIsPaintedOnItInEveryPose) {
    auto figure = add("dara", "idle");
    float own = figure->bounds().size().x;
    std::multiset<std::pair<std::string, std::string>> asked;
    auto wide = Picture::from(Texture(1600, 10));
    figure->repaint([&](const std::string& joint, const Picture& picture) {
        asked.insert({joint, picture.name()});
        return joint == "head" ? wide : Picture();
    });
    EXPECT_GT(figure->bounds().size().x, 10);
    figure->get<Animator>()->play("happy");
    for (int i = 0; i < 200; i++) {
        game::step();
        ASSERT_GT(figure->bounds().size().x, 10) << "frame " << i;
    }
    for (auto& one : asked) EXPECT_EQ(asked.count(one), 1) << one.first << " " << one.second << " is painted once";
    figure->repaint({});
    EXPECT_LT(figure->bounds().size().x, own + 3);
}

TEST_F(Figures, InsectsSpreadTheirWingsAlsoAfterBirds) {
    add("bird", "idle");
    auto butterfly = add("butterfly", "idle");
    for (int i = 0; i < 60; i++) game::step();
    Vec2 size = butterfly->bounds().size();
    EXPECT_GT(size.x, 0.8f * size.y);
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
