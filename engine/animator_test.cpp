/*
 * Tries animators on a small scene in a test folder. SetUp writes the movements as text,
 * openStable writes and opens a scene with a Bell and a Door around them, and the tests then go on
 * frame by frame. Counts of steps stand for times, 60 to a second, and what is expected of the
 * door comes on top of its own place of 3, 1 and its own turn of 5.
 */
#include "engine/animator.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/content.h"
#include "engine/group.h"
#include "engine/scene_reader.h"
#include "engine/sprite.h"
#include "engine/test_folder.h"

namespace stable {

// Counts how often it is rung, so that the tests can tell a key called twice from one passed over.
class Bell : public Component {
public:
    COMPONENT(Bell, Component)
    OPERATIONS(Bell, ring)
    int rings = 0;
    void ring() { rings++; }
};

/// A stable with a door, whose movements are told as text.
struct Animators : testing::Test {
    void SetUp() override {
        std::filesystem::create_directories(content / "scenes/stable");
        setContentFolder(content.path);
        // These belong to the door's own animator; visit in the other text starts hop there
        // through Door.state.
        write("latch.movements.txt", "idle 1\nhop 1\n");
        write("door.movements.txt", R"(
open 0.5
    0.5  Door.turn=90 ease=linear
knock 0.5 next=call
    0    Door.at=0,0
    0.25 Door.at=0.2,0
    0.5  Door.at=0,0
call 1 loop
    0    call=Bell.ring
    1    call=Bell.ring
visit 1
    0.5  Door.state=hop call=Bell.ring
sway 1 loop while=wind
    0    .turn=0
    0.5  .turn=10
    1    .turn=0
slam open 0.25
paint 1
    0    Door.fill=0
    1    Door.fill=1 ease=linear
whirl 1
    1    Door.turn=700 ease=linear
away 0.5 next=back
    0    Door.at=9,0 Door.shown=no
back 1 blend=0
    0    Door.at=0,0 Door.shown=yes
)");
    }
    void TearDown() override {
        game::reset();
        setContentFolder({});
    }
    void write(const std::string& name, const std::string& text) { std::ofstream(content / ("scenes/stable/" + name)) << text; }
    // What is passed in goes into the Animator tag as it stands, such as state="open". The texts
    // have to be written before, as reading the scene looks for them.
    Ref<Animator> openStable(const std::string& animator = "") {
        write("Stable.xml",
              R"(<scene><object name="Stable"><Animator movements="door" )" + animator +
                  R"(/><Bell/><object name="Door" at="3 1" turn="5"><Animator movements="latch"/></object></object></scene>)");
        openScene("Stable");
        // One frame passes here already, so a state that the scene begins with is a step ahead of
        // what a test counts.
        game::step();
        stable = findObject("Stable");
        return stable->get<Animator>();
    }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
    Object& door() { return *stable->child(0); }

    TestFolder content;
    Ref<Object> stable;
};

TEST_F(Animators, AStateRunsOnWhenItIsAskedForAgainAndStartsAnewWhenItHasEnded) {
    auto animator = openStable();
    // open turns by 90 in 30 steps, so 15 steps give 45 on top of the door's 5. Asking again
    // halfway does not take it back, and 15 more give 95.
    animator->play("open");
    steps(15);
    EXPECT_FLOAT_EQ(door().localTurn(), 50);
    animator->play("open");
    steps(15);
    EXPECT_FLOAT_EQ(door().localTurn(), 95) << "it has ended when a wait of its length that began with it goes on";
    EXPECT_GE(animator->progress(), 1);
    steps(15);
    EXPECT_NEAR(animator->progress(), 1.5, 0.01);
    EXPECT_FLOAT_EQ(door().localTurn(), 95) << "it keeps its last pose";
    animator->play("open");
    steps(15);
    EXPECT_FLOAT_EQ(door().localTurn(), 50);

    // Neither an animator that is off nor stopped time moves the state on, and the pose stays on
    // the door.
    animator->setOn(false);
    steps(30);
    EXPECT_FLOAT_EQ(door().localTurn(), 50);
    animator->setOn(true);
    stopTime();
    steps(30);
    EXPECT_FLOAT_EQ(door().localTurn(), 50);
    startTime();
    // slam plays the keys of open in 0.25 seconds, so 15 steps are enough for all 90 degrees.
    animator->play("slam");
    steps(15);
    EXPECT_FLOAT_EQ(door().localTurn(), 95);
}

TEST_F(Animators, AOneShotGoesOnToItsNextStateWhichCallsOnceARound) {
    // At twice the speed, the 0.5 seconds of knock are over at the 15th step, and a round of call
    // takes 30 steps.
    auto animator = openStable("speed=\"2\"");
    auto bell = stable->get<Bell>();
    animator->play("knock");
    steps(14);
    EXPECT_EQ(animator->state(), "knock");
    EXPECT_EQ(bell->rings, 0);
    steps(1);
    EXPECT_EQ(animator->state(), "call");
    steps(1);
    EXPECT_EQ(bell->rings, 1) << "a key at its very start is not passed over";
    // With the step before, this makes 600, or 20 rounds. The end of each round and the start of
    // the next fall together and both call, which gives 40 on top of the very first.
    steps(600 - 1);
    EXPECT_EQ(bell->rings, 1 + 2 * 20) << "20 rounds, with a call at the start and the end of each";
}

TEST_F(Animators, AKeyStartsAStateOfAnotherAnimatorAndCalls) {
    openStable("state=\"visit\"");
    // The key is due at step 30. With the one in openStable this is the 29th, just before it.
    steps(28);
    EXPECT_EQ(door().get<Animator>()->state(), "idle");
    steps(2);
    EXPECT_EQ(door().get<Animator>()->state(), "hop");
    EXPECT_EQ(stable->get<Bell>()->rings, 1);
}

TEST_F(Animators, FlagsPlayTheirStateAndTheOwnObjectIsLeftToOthers) {
    auto animator = openStable("state=\"open\"");
    animator->raise("wind");
    EXPECT_EQ(animator->state(), "sway");
    steps(30);
    // For a turn of 10 degrees the matrix holds its sine here. The object's own turn is compared
    // next and has to stay 0.
    EXPECT_NEAR(stable->world().b, std::sin(10 * 0.01745f), 0.01);
    EXPECT_EQ(stable->localTurn(), 0) << "only what is seen of it sways";
    animator->lower("wind");
    // The scene began with open, so that is also the resting state to which a lowered flag leads
    // back.
    EXPECT_EQ(animator->state(), "open");
    steps(30);
    EXPECT_NEAR(stable->world().b, 0, 1e-5);

    door().setLocalTurn(20);
    steps(1);
    // 20 is taken as the door's own turn, and the 90 of open come on top.
    EXPECT_FLOAT_EQ(door().localTurn(), 110) << "what code has turned is turned from there";
    animator->reset();
    EXPECT_EQ(animator->state(), "open");
}

TEST_F(Animators, APictureIsFilledAndWholeAgainAfterwards) {
    auto animator = openStable("state=\"paint\"");
    auto picture = door().add<Sprite>();
    steps(29);  // after the first one, in which the stable was opened
    EXPECT_NEAR(picture->fill, 0.5, 0.01);
    // open has no track for the fill, so the blend leads back to the door's own, which is 1.
    animator->play("open");
    steps(30);
    EXPECT_EQ(picture->fill, 1);
}

TEST_F(Animators, WhatHasWhirledGoesBackTheShortWay) {
    auto animator = openStable();
    // One state leaves the door alone, the other turns it anew from 0. In both cases the blend has
    // to start from -20, what is left of 700 without its full rounds, and so the door stays within
    // 20 degrees of -10 for two frames.
    for (auto next : {"sway", "whirl"}) {
        animator->play("whirl");
        steps(60);
        ASSERT_FLOAT_EQ(door().localTurn(), 705);
        animator->play(next);
        for (int i = 0; i < 2; i++) {
            steps(1);
            EXPECT_NEAR(std::remainder(door().localTurn() - 5, 360.f), -10, 20) << next;
        }
        animator->reset();
    }
}

// The door is at 9 to the side while it is hidden. When back shows it after 30 steps it has to be
// in place in that same frame; with a blend it would be seen on its way.
TEST_F(Animators, WithoutABlendNothingIsSeenWhereItWas) {
    auto animator = openStable();
    animator->play("away");
    for (int i = 0; i < 40; i++) {
        steps(1);
        EXPECT_TRUE(!door().isShown() || door().localPosition() == (Vec2{3, 1})) << i;
    }
    EXPECT_EQ(animator->state(), "back");
}

TEST_F(Animators, PicturesAndMasksTakeTurns) {
    // Takes the place of the text from SetUp, so it has to come before the scene is opened.
    write("door.movements.txt",
          "blink 0.4 loop\n    0    Door.picture=open-door\n    0.2  Door.picture=shut-door\n"
          "still 0.1\n    0    Door.turn=0\n");
    auto animator = openStable();
    auto mask = door().add<Mask>();
    Picture own = mask->picture = Picture("hole");
    animator->play("blink");
    // 6 steps are 0.1 seconds, within the first picture; 12 more make 0.3, after the change at
    // 0.2.
    steps(6);
    EXPECT_EQ(mask->picture, Picture("open-door"));
    steps(12);
    EXPECT_EQ(mask->picture, Picture("shut-door"));
    // still names no picture, so the mask gets back the one it had before blink.
    animator->play("still");
    steps(2);
    EXPECT_EQ(mask->picture, own);
}

// The twin is made while call is running and goes on with it. Its door stays at 5 when the first
// one's turns to 95, so the two share neither state nor parts.
TEST_F(Animators, ACopyPlaysOnItsOwn) {
    auto animator = openStable("state=\"call\"");
    steps(20);
    auto twin = copy(stable)->get<Animator>();
    animator->play("open");
    steps(30);
    EXPECT_EQ(twin->state(), "call");
    EXPECT_FLOAT_EQ(twin->object().child(0)->localTurn(), 5);
    EXPECT_FLOAT_EQ(door().localTurn(), 95);
}

TEST_F(Animators, WrongNamesAreMistakesWithFileAndLine) {
    std::string mistakes;
    // Has to listen before the scene is opened, since the mistakes are told while it is read. All
    // are gathered, as one mistake does not keep the others from being found.
    SceneMistakes listener([&](auto& mistake) { mistakes += mistake + "\n"; });
    write("wrong.movements.txt",
          "open 1\n    0  Dor.turn=3\n    half  Door.turn=3\n    1  Door.turm=3 call=Bell.rign\nshut opne\n");
    write("Wrong.xml",
          "<scene><object name=\"Stable\"><Bell/>\n<Animator movements=\"wrong\" state=\"opn\"/>\n<object name=\"Door\"/>\n"
          "<object name=\"Other\"><Animator movements=\"wring\"/></object></object></scene>");
    openScene("Wrong");
    game::step();
    for (auto wanted :
         {"wrong.movements.txt:2: there is no Dor below Stable",
          "wrong.movements.txt:3: a key begins with its time, not with half",
          "wrong.movements.txt:4: nothing can change the turm of an object", "wrong.movements.txt:4: Bell has no operation rign",
          "wrong.movements.txt:5: there is no movement opne", "stable/Wrong.xml:2: Stable has no state opn",
          "stable/Wrong.xml:4: there is no wring.movements.txt here"})
        EXPECT_NE(mistakes.find(wanted), std::string::npos) << wanted << "\nin\n" << mistakes;
}

}  // namespace stable
