/*
 * Checks tweens, delayed calls and routines by stepping the game frame by frame and comparing
 * places, the order of calls and log lines. A `Mover` starts motions and routines and notes in
 * `told` what has been called; the `Motions` fixture makes a new one for each test and resets the
 * game afterwards. What is made between two steps already moves in the next one, so the first
 * number of an expected `way` is the place after one frame of motion.
 */
#include <gtest/gtest.h>

#include "engine/game.h"
#include "engine/log.h"
#include "engine/while.h"

namespace engine_test {

class Mover : public Component {
public:
    COMPONENT(Mover, Component)
    std::string told;
    void tell(const std::string& what) { told += (told.empty() ? "" : " ") + what; }

    // Starts the routine first, then the tween, then the call, all due after 90 frames. The
    // expected order differs, so it must come from the kinds and not from the order of starting.
    void previews() {
        run(newPreview());
        move(this, {9, 0}, 1.5f).then([this] { tell("old-deleted"); });
        after(1.5f, [this] { tell("cleared"); });
    }
    Routine newPreview() {
        co_await seconds(1.5f);
        tell("new-made");
    }
    void jumpsLate() { run(jumpingLate()); }
    // The tween is made after the normal pass of the frame, so it shows in that frame only through
    // the pass for instant ones.
    Routine jumpingLate() {
        co_await endOfFrame();
        move(this, {8, 0}, 0);
    }
    void waits() { run(waiting()); }
    // Takes 1 frame for the first wait, 6 for the second and 3 for the move, then hangs until a
    // test sets the place beyond 5 and ends by throwing.
    Routine waiting() {
        co_await seconds(0);
        tell("next");
        co_await realSeconds(0.1f);
        tell("real");
        co_await move(this, {1, 1}, 0.05f);
        tell("moved");
        co_await until([this] { return position().x > 5; });
        tell("far");
        throw std::runtime_error("lost");
    }
    RoutineHandle opens(bool& isOpening, bool fails = false) { return run(opening(isOpening, fails)); }
    Routine opening(bool& isOpening, bool fails) {
        // Lives in the routine's own frame, so `isOpening` falls when the routine returns, throws
        // or is stopped.
        While opening(isOpening);
        co_await seconds(0.1f);
        if (fails) throw std::runtime_error("stuck");
    }
};

struct Motions : testing::Test {
    void SetUp() override { mover = createObject("mover")->add<Mover>(); }
    void TearDown() override { game::reset(); }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
    /// The place after each frame, as x in whole numbers.
    std::string way(int frames) {
        std::string text;
        for (int i = 0; i < frames; i++) {
            game::step();
            text += (i ? " " : "") + std::to_string(static_cast<int>(std::lround(mover->position().x)));
        }
        return text;
    }
    Ref<Mover> mover;
};

// The seconds that last so many frames. The engine rounds back to the nearest whole frame, so the
// division's rounding error does no harm.
constexpr float frames(int count) { return static_cast<float>(count) / 60; }

TEST_F(Motions, TweensThenDelayedCallsThenRoutines) {
    for (bool isLate : {false, true}) {
        // Repeats everything from another frame number, on which the order must not depend.
        if (isLate) steps(7);
        mover->told.clear();
        mover->previews();
        steps(89);
        EXPECT_EQ(mover->told, "");
        steps(1);
        EXPECT_EQ(mover->told, "old-deleted cleared new-made");
    }
}

TEST_F(Motions, TheStartIsReadWhenTheDelayEnds) {
    auto tween = mover->move(mover, {10, 0}, frames(2)).after(frames(2)).ease(Ease::linear);
    mover->setPosition({4, 0});
    EXPECT_EQ(way(1), "4");
    mover->setPosition({6, 0});
    // The second frame ends the delay and reads 6 as the start; the way of 4 then takes two frames
    // of 2 each.
    EXPECT_EQ(way(4), "6 8 10 10");
    EXPECT_EQ(mover->position(), (Vec2{10, 0})) << "exactly";
    EXPECT_FALSE(tween.isRunning());
}

TEST_F(Motions, WithoutLengthItActsAtOnce) {
    bool isCalled = false;
    mover->move(mover, {7, 0}, 0).then([&] { isCalled = true; });
    steps(1);
    EXPECT_EQ(mover->position().x, 7);
    EXPECT_TRUE(isCalled);
    mover->jumpsLate();
    steps(1);
    EXPECT_EQ(mover->position().x, 8) << "before the frame is seen";
}

TEST_F(Motions, TheOneBegunLaterShows) {
    std::string ended;
    mover->scaleTo(mover, 2, frames(6)).then([&] { ended += "pulse "; });
    steps(1);
    // Begins in the second frame and covers the first tween, which counts on unseen to its sixth
    // frame and calls back then.
    mover->scaleTo(mover, 1, frames(2)).then([&] { ended += "leaving "; });
    mover->move(mover, {3, 0}, frames(3));
    steps(2);
    EXPECT_EQ(mover->object().localScale().x, 1);
    steps(4);
    EXPECT_EQ(mover->object().localScale().x, 1) << "the earlier one does not come back";
    EXPECT_EQ(ended, "leaving pulse ") << "but still calls back";
    EXPECT_EQ(mover->position().x, 3);
}

TEST_F(Motions, AllMoveBeforeTheFirstCallsBack) {
    auto other = createObject("other");
    float seen = 0;
    // This tween is stepped before the other one, so calling back at once would still see 0.
    mover->move(mover, {1, 0}, frames(1)).then([&] { seen = other->position().x; });
    mover->move(other, {5, 0}, frames(1));
    steps(2);
    EXPECT_EQ(seen, 5);
}

TEST_F(Motions, StopFinishAndPause) {
    struct {
        void (Tween::*how)();
        float place;
        bool isCalled;
    } cases[] = {{&Tween::stop, 5, false}, {&Tween::finish, 10, true}, {&Tween::pause, 5, false}};
    for (auto& [how, place, isCalled] : cases) {
        mover->setPosition({});
        bool called = false;
        auto tween = mover->move(mover, {10, 0}, frames(4)).ease(Ease::linear).then([&] { called = true; });
        steps(2);
        (tween.*how)();
        steps(3);
        EXPECT_EQ(mover->position().x, place);
        EXPECT_EQ(called, isCalled);
        tween.goOn();
        steps(2);
        // Only the paused tween has two frames left to run; going on does nothing for one that was
        // finished or stopped.
        EXPECT_EQ(called, how != &Tween::stop);
    }
}

TEST_F(Motions, WhatWasPausedGoesOnFromItsPlaceAfterAHop) {
    auto ride = mover->move(mover, {10, 0}, frames(10)).ease(Ease::linear);
    steps(3);
    ride.pause();
    // Hops on the spot and thereby covers the ride, which is at 3 of 10. Going on must lift that
    // cover, or the place would stay at 3.
    mover->jump(mover, mover->position(), 1, 1, frames(4));
    steps(5);
    ride.goOn();
    EXPECT_EQ(way(3), "4 5 6");
}

TEST_F(Motions, LoopsAndWays) {
    auto linear = [&](Loop loop) {
        mover->setPosition({});
        mover->moveBy(mover, {2, 0}, frames(2)).ease(Ease::linear).loops(3, loop);
        return way(7);
    };
    // Three rounds of two frames; the seventh number shows that the end holds. Each round first
    // shows its middle, so the jump back to 0 is not seen.
    EXPECT_EQ(linear(Loop::again), "1 2 1 2 1 2 2");
    EXPECT_EQ(linear(Loop::backAndForth), "1 2 1 0 1 2 2");
    EXPECT_EQ(linear(Loop::adding), "1 2 3 4 5 6 6");

    mover->setPosition({});
    std::string reached;
    // The whole way is 8 long and takes 8 frames, so it moves 1 a frame although the places lie
    // unevenly apart.
    mover->follow(mover, {{2, 0}, {4, 0}, {8, 0}}, frames(8), false, [&](int i) { reached += std::to_string(i); });
    EXPECT_EQ(way(9), "1 2 3 4 5 6 7 8 8");
    EXPECT_EQ(reached, "012");

    mover->object().setLocalTurn(350);
    mover->turnTo(mover, 10, frames(2)).ease(Ease::linear);
    steps(1);
    EXPECT_NEAR(mover->object().turn(), 360, 1e-3) << "the short way round";
    steps(1);
    EXPECT_EQ(mover->object().turn(), 10);

    mover->setPosition({});
    mover->jump(mover, {4, 0}, 3, 2, frames(8));
    // Two of 8 frames are half of the first of two hops: a quarter of the way along x and the full
    // height of 3.
    steps(2);
    EXPECT_NEAR(distance(mover->position(), {1, 3}), 0, 1e-4) << "the top of the first of two hops";
}

TEST_F(Motions, ShakesAndPunchesAreAddedOnTop) {
    // Makes the random shaking repeatable, so the bound for `widest` does not hang on luck.
    seedRandom(1);
    mover->punch(mover, {3, 0}, 0.5f);
    mover->shakeTurn(mover, 20, 0.5f);
    mover->move(mover, {1, 0}, 0.5f);
    float farthest = 0, widest = 0;
    for (int i = 0; i < 31; i++) {
        game::step();
        // The origin taken through the world transform includes the sway, which `position` leaves
        // out; the difference is what the punch adds.
        Vec2 shown = mover->object().world()({});
        farthest = std::max(farthest, std::abs(shown.x - mover->position().x));
        widest = std::max(widest, std::abs(mover->object().sway().turn));
    }
    // At the first of 30 frames the punch adds 3 * sin(60 degrees) * 29 / 30, about 2.5.
    EXPECT_GT(farthest, 2);
    EXPECT_GT(widest, 10);
    EXPECT_EQ(mover->position().x, 1);
    EXPECT_EQ(mover->object().sway(), Object::Sway{}) << "nothing of them stays";
}

TEST_F(Motions, WhatAPunchHasAddedIsTakenBackWhenItIsCutShort) {
    std::pair<const char*, std::function<void(Tween&)>> cases[] = {
        {"all of the thing", [&](auto&) { motion::stopAll(mover); }},
        {"itself", [](Tween& tween) { tween.stop(); }},
        {"everything", [](auto&) { motion::stopEverything(); }},
    };
    for (auto& [what, stop] : cases) {
        auto punch = mover->punchScale(mover, {0.5f, 0.5f}, 1);
        // Three of 60 frames are the top of the first swing, about 0.475, so there is surely
        // something to take back.
        steps(3);
        EXPECT_NE(mover->object().sway(), Object::Sway{});
        stop(punch);
        EXPECT_EQ(mover->object().sway(), Object::Sway{}) << what;
    }
}

TEST_F(Motions, WhatFailsIsToldOnceAndStillEnds) {
    std::string logged;
    setLogListener([&](std::string_view line) { logged += line; });
    bool isCalled = false;
    mover->number(0, 1, frames(4), [](float) { throw std::runtime_error("lost"); }).then([&] { isCalled = true; });
    steps(3);
    EXPECT_FALSE(isCalled);
    steps(2);
    EXPECT_TRUE(isCalled);
    // The setter throws in its first frame and is not called again, so the line stands there once
    // although four frames pass.
    EXPECT_EQ(logged, "mover Mover: lost");
    // The listener refers to the local string and must be gone before the test returns.
    setLogListener({});
}

TEST_F(Motions, StoppedTimeStandsStillForAllButRealTime) {
    mover->waits();
    steps(1);
    stopTime();
    mover->move(mover, {3, 0}, frames(2));
    mover->scaleTo(mover, 2, frames(2)).inRealTime();
    mover->after(frames(2), [&] { mover->tell("called"); });
    steps(10);
    // The wait in real time runs on, but the move that the routine awaits next stands still, so
    // "moved" is missing.
    EXPECT_EQ(mover->told, "next real");
    EXPECT_EQ(mover->position().x, 0);
    EXPECT_EQ(mover->object().localScale().x, 2);
    EXPECT_EQ(frameSeconds(), 0);
    startTime();
    // Enough for the delayed call of 2 frames, but not for the routine's move of 3.
    steps(2);
    EXPECT_EQ(mover->told, "next real called");
}

TEST_F(Motions, RoutinesCanWaitForAnything) {
    std::string logged;
    setLogListener([&](std::string_view line) { logged = line; });
    mover->waits();
    steps(1 + 6 + 2);
    EXPECT_EQ(mover->told, "next real");
    steps(1);
    EXPECT_EQ(mover->told, "next real moved");
    mover->setPosition({6, 0});
    steps(1);
    EXPECT_EQ(mover->told, "next real moved far");
    EXPECT_EQ(logged, "mover Mover: lost") << "a failure ends the routine only";
    setLogListener({});
}

TEST_F(Motions, WhatARoutineIsBusyWithEndsHoweverItEnds) {
    setLogListener([](std::string_view) {});
    bool isOpening = false;
    RoutineHandle routine;
    auto hidden = createObject("hidden")->add<Mover>();
    hidden->hide();
    // Starts a routine, checks that it is busy after one frame, ends it in the given way and tells
    // whether the flag has fallen.
    auto endsAt = [&](auto end) {
        routine = mover->opens(isOpening);
        steps(1);
        EXPECT_TRUE(isOpening);
        end();
        return !isOpening;
    };
    EXPECT_TRUE(endsAt([] { steps(6); }));
    EXPECT_TRUE(endsAt([&] { routine.stop(); }));
    EXPECT_TRUE(endsAt([&] { mover->hide(); })) << "at once, so that it can begin anew in the same frame";
    mover->show();
    EXPECT_TRUE(endsAt([&] {
        // Ends the routine that `endsAt` has started, so that the flag depends on the failing one
        // alone; that throws after 6 frames.
        routine.stop();
        mover->opens(isOpening, true);
        steps(7);
    })) << "also when it fails";
    hidden->opens(isOpening);
    hidden->destroy();
    steps(1);
    EXPECT_FALSE(isOpening) << "before its component is gone";
    setLogListener({});
}

}  // namespace engine_test
