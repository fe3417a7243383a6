/*
 * Plays whole gestures on a small scene of one ball and one shelf and checks what carrying,
 * tapping, dropping and refusing leave behind. The helpers turn places in the world into screen
 * points, give them to finger 0 and step one frame, so a press, a move and a lift each get a frame
 * of their own. `TestApp::wait` then lets glides and swelling run out. The refusing sound is
 * counted, which tells a refusal from a silent return home.
 */
#include "core/drag/drag.h"

#include <gtest/gtest.h>

#include <optional>

#include "core/drag/touch_answers.h"
#include "core/game_manager/game_manager.h"
#include "core/scene_components/taps.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace drag_test {

/// Belongs on any shelf.
class Ball : public Drag {
public:
    COMPONENT(Ball, Drag)
    void released() override {
        // A lift that is no drop, such as a tap or one under a lock, skips the search but still
        // reaches `Drag::released`, which ends the hold.
        if (isLetGo())
            if (auto shelf = firstUnder<Drop>([](auto&) { return true; })) {
                settle();
                shelf->ownItem = this;
                shelf->dropComplete();
            }
        Drag::released();
    }
};

struct Dragging : testing::Test {
    TestApp app;
    // With boxes of 2 by 2 the ball covers x from -3 to -1 and the shelf from 1 to 3, so neither
    // lies in the middle between them.
    Ref<Ball> ball = make("Ball", {-2, 0})->add<Ball>();
    Ref<Drop> shelf = make("Shelf", {2, 0})->add<Drop>();
    AudioClip wrong = AudioClip::fromSamples(std::vector<float>(4410, 0.1f));
    int refusals = 0;

    void SetUp() override {
        createObject("Camera")->add<Camera>();
        SoundManager::instance->buttonSound = {{}, {}, wrong};
        mixer.setListener([this](auto& clip) { refusals += clip == wrong; });
        game::step();
    }
    static Ref<Object> make(const std::string& name, Vec2 place) {
        auto thing = createObject(name);
        thing->setPosition(place);
        thing->add<Box>()->size = Vec2{2, 2};
        return thing;
    }
    static void moveTo(Vec2 place) {
        input::fingerMoved(0, mainCamera()->toScreen(place));
        game::step();
    }
    // Takes the ball at its middle, so there is no offset and the ball ends where the finger does,
    // as far as the edges allow.
    void carryTo(Vec2 place) {
        input::fingerDown(0, mainCamera()->toScreen(ball->position()));
        game::step();
        moveTo(place);
    }
    static void letGo() {
        input::fingerUp(0);
        game::step();
    }
};

TEST_F(Dragging, AThingStaysWithinReachAndComesHome) {
    carryTo({-100, -100});
    Vec2 low = mainCamera()->toScreen(ball->position());
    moveTo({100, 100});
    Vec2 high = mainCamera()->toScreen(ball->position());
    // For a width of 1920 this is floor(19.2) * 5 = 95 pixels, and the right side mirrors it.
    EXPECT_NEAR(low.x, std::floor(screenWidth() / 100) * 5, 0.1f);
    // `lowest` is 1.85 of a height of 10; on 1080 pixels that makes 199.8, which the tolerance
    // covers.
    EXPECT_NEAR(low.y, 200, 0.3f);
    EXPECT_NEAR(high.x, screenWidth() - low.x, 0.1f);
    EXPECT_NEAR(high.y, screenHeight - 96, 0.1f);
    letGo();
    EXPECT_EQ(refusals, 1);
    TestApp::wait(1.5f);
    EXPECT_EQ(ball->position(), (Vec2{-2, 0}));
    carryTo({0, 1});
    EXPECT_LT(distance(ball->position(), {0, 1}), 0.03f) << "and can be carried again";
}

TEST_F(Dragging, AThingDoesNotJumpWhenAFingerTakesItUpAtItsRim) {
    // The finger lands 0.8 right of the middle and 0.7 above it; taken off (0.8, 1.7), that puts
    // the ball at (0, 1).
    input::fingerDown(0, mainCamera()->toScreen({-1.2f, 0.7f}));
    game::step();
    moveTo({-1.2f, 0.7f});
    EXPECT_EQ(ball->position(), (Vec2{-2, 0}));
    moveTo({0.8f, 1.7f});
    EXPECT_LT(distance(ball->position(), {0, 1}), 0.03f);
}

TEST_F(Dragging, AThingAtTheLowerEdgeComesAlongAtOnce) {
    ball->setPosition({-2, -4.2f});
    // With the camera at height 0 the lower edge is at -5, so `lowest` alone would hold the ball
    // at -3.15. The heights tried, -4.2, -4 and -3.8, are all below that, and the ball must still
    // follow.
    for (float way : {0.f, 0.2f, 0.4f}) {
        way == 0 ? carryTo(ball->position()) : moveTo({-2, -4.2f + way});
        EXPECT_NEAR(ball->position().y, -4.2f + way, 0.03f);
    }
}

/// Which can be the thing that comes next.
TEST_F(Dragging, WhoOnlyLaysAThumbOnAThingLeavesItToTheOtherHand) {
    constexpr int thumb = 1;
    input::fingerDown(thumb, mainCamera()->toScreen(ball->position()));
    TestApp::wait(0.5f);
    EXPECT_FALSE(ball->get<Collider>()->isOn()) << "it may still be carried";
    // The thumb still rests there, yet its hold must lapse so that the collider comes back for
    // another finger.
    TestApp::wait(4);
    EXPECT_TRUE(ball->get<Collider>()->isOn());
    carryTo({0, 1});
    EXPECT_LT(distance(ball->position(), {0, 1}), 0.03f);
    // Lifting the thumb late must not end the hold of finger 0.
    input::fingerUp(thumb);
    moveTo({1, 1});
    EXPECT_LT(distance(ball->position(), {1, 1}), 0.03f);
}

TEST_F(Dragging, WhatIsTakenUpIsHeardOnce) {
    auto answer = make("Answer", {9, 9})->add<TouchAnswers>();
    // Both clips have the same samples, so the count works only if clips are equal by identity and
    // not by content.
    AudioClip up = answer->takenUp = AudioClip::fromSamples(std::vector<float>(4410, 0.1f)), own = wrong;
    int ups = 0;
    mixer.setListener([&](auto& clip) { ups += clip == up; });
    carryTo({0, 1});
    EXPECT_EQ(ups, 1);
    letGo();
    TestApp::wait(1.5f);
    // A game that answers by itself, before or after.
    Drag::onHeld.listen(answer.get(), [&](Ref<Object>) { play(own); });
    carryTo({0, 1});
    EXPECT_EQ(ups, 1);
}

TEST_F(Dragging, APlaceThatIsTappedAnswersWhereNothingElseDoes) {
    auto answers = [&] {
        input::fingerDown(0, mainCamera()->toScreen(shelf->position()));
        TestApp::wait(0.1f);
        bool isMoving = motion::isAnyRunning(shelf);
        letGo();
        TestApp::wait(1);
        return isMoving;
    };
    EXPECT_TRUE(answers());
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        EXPECT_FALSE(answers());
    }
    make("Bell", shelf->position())->add<ItemClick>();
    EXPECT_FALSE(answers()) << "the bell is meant";
}

/// A shoal swims off while one of its fish is being refused.
TEST_F(Dragging, ATargetTakesThingsAgainThoughTheRefusedOneIsGone) {
    Ref<Drag> fish = make("Fish", {-2, 3})->add<Drag>();
    input::fingerDown(0, mainCamera()->toScreen(fish->position()));
    game::step();
    moveTo({0, 2});
    // Set by hand, as `firstUnder` would on finding the shelf, so that the refusal switches the
    // shelf's box off for a while.
    fish->dropObject = shelf;
    letGo();
    EXPECT_FALSE(shelf->get<Box>()->isOn());
    fish->destroy();
    TestApp::wait(0.5f);
    EXPECT_TRUE(shelf->get<Box>()->isOn());
}

TEST_F(Dragging, ATargetThatIsClosedStaysSoWhereverThingsAreLetGo) {
    carryTo(shelf->position());
    letGo();
    // The ball has found the shelf before it closes. At (0, 3) `firstUnder` clears that find, so
    // the refusal has no shelf to switch on again.
    shelf->get<Box>()->setOn(false);
    TestApp::wait(1);
    ball->glideHome();
    TestApp::wait(1);
    carryTo({0, 3});
    letGo();
    TestApp::wait(0.5f);
    EXPECT_FALSE(shelf->get<Box>()->isOn());
}

TEST_F(Dragging, ATapTriesAThingOutAndIsNoDrop) {
    shelf->setPosition(ball->position());  // where a drop would count
    input::fingerDown(0, mainCamera()->toScreen(ball->position()));
    game::step();
    moveTo(ball->position() + Vec2{0.2f, 0});  // small hands do not keep still
    letGo();
    EXPECT_FALSE(ball->isDropped);
    TestApp::wait(0.15f);
    EXPECT_GT(ball->position().y, 0.3f) << "it hops";
    TestApp::wait(1);
    EXPECT_EQ(ball->position(), (Vec2{-2, 0}));
    EXPECT_EQ(refusals, 0);
    carryTo({0, 1});
    EXPECT_TRUE(ball->isDragged) << "and can be carried at once";
}

/// Small children try a thing out with a tap and carry it off in the same breath.
TEST_F(Dragging, AThingIsTakenOutOfItsHop) {
    for (float later : {0.05f, 0.15f, 0.3f}) {
        SCOPED_TRACE(later);
        carryTo(ball->position());
        letGo();
        TestApp::wait(later);
        // Aims at the ball's home, not at the ball in the air. The height of the hop stays in the
        // offset, hence the wide tolerance of 0.7.
        input::fingerDown(0, mainCamera()->toScreen({-2, 0}));
        game::step();
        moveTo({0, 1});
        TestApp::wait(0.5f);
        EXPECT_TRUE(ball->isDragged);
        EXPECT_LT(distance(ball->position(), {0, 1}), 0.7f) << "it stays in the hand";
        letGo();
        TestApp::wait(1.5f);
        EXPECT_EQ(ball->position(), (Vec2{-2, 0}));
        EXPECT_EQ(Drag::liftOf(ball->object()), 0);
    }
}

TEST_F(Dragging, WhoHoldsAThingByItsRimPointsWithTheFinger) {
    ball->get<Box>()->size = Vec2{6, 2};
    auto carryByItsRim = [&](Vec2 to) {
        // The finger takes the ball 2.8 right of its middle, so with the finger on the shelf at
        // (2, 0) the middle is at (-0.8, 0), 1.8 short of the shelf's edge. Only the finger finds
        // the shelf there.
        input::fingerDown(0, mainCamera()->toScreen(ball->position() + Vec2{2.8f, 0}));
        game::step();
        moveTo(to);
        letGo();
    };
    carryByItsRim({3.8f, 2.5f});
    EXPECT_FALSE(ball->isDropped) << "neither the thing nor the finger is there";
    TestApp::wait(1.5f);
    carryByItsRim(shelf->position());
    EXPECT_TRUE(ball->isDropped);
}

TEST_F(Dragging, AThingComesHomeInAPanelFarAway) {
    auto panel = createObject("Panel");
    // A float near 130 has steps of about 0.000015, and scaling by 0.77 rounds again, so the ball
    // may miss `homePlace` by a trace. Arriving must allow for that, or `isMoving` stays true.
    panel->setPosition({130.3f, -4.98f});
    panel->setLocalScale(0.77f);
    ball->object().setParent(panel);
    for (float x = 129; x < 132; x += 0.37f) {
        ball->homePlace = {x, 1.1f};
        ball->glideHome();
        TestApp::wait(8);
        EXPECT_FALSE(ball->isMoving) << x;
    }
}

TEST_F(Dragging, WhatTheChildDidNotLetGoComesHomeWithoutAWord) {
    // Optional, since one lambda takes the lock and another gives it back.
    std::optional<InputLock::Hold> still;
    struct Case {
        const char* what;
        std::function<void()> interrupt, goOn;
    } cases[] = {
        {"the screen is locked", [&] { still.emplace(GameManager::instance->worldLock); }, [&] { still.reset(); }},
        {"the app sleeps", [] { game::pause(true); }, [] { game::pause(false); }},
        {"it is hidden", [this] { ball->hide(); }, [this] { ball->show(); }},
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.what);
        carryTo(shelf->position());
        one.interrupt();
        // Over the shelf a real drop would count, so coming home without a refusal proves that the
        // lift was taken for an interruption.
        letGo();
        one.goOn();
        TestApp::wait(1);
        EXPECT_EQ(ball->position(), (Vec2{-2, 0}));
        EXPECT_FALSE(Drag::isAnyHeld());
    }
    EXPECT_EQ(refusals, 0);
}

TEST_F(Dragging, ATargetSwellsUnderWhatIsCarriedAndPulsesWhenItAccepts) {
    auto size = [this] { return shelf->object().localScale().x; };
    moveTo(shelf->position());
    carryTo(shelf->position());
    TestApp::wait(0.3f);
    EXPECT_FLOAT_EQ(size(), 1.1f);
    moveTo({0, 2});
    TestApp::wait(0.3f);
    EXPECT_FLOAT_EQ(size(), 1);
    moveTo(shelf->position());
    letGo();
    EXPECT_TRUE(ball->isDropped);
    EXPECT_EQ(refusals, 0);
    TestApp::wait(0.3f);
    EXPECT_GT(size(), 1.05f);
    TestApp::wait(0.5f);
    EXPECT_FLOAT_EQ(size(), 1);
    EXPECT_LT(distance(ball->position(), shelf->position()), 0.03f);
    EXPECT_FALSE(ball->isDropped) << "the next round can use it";
}

TEST_F(Dragging, ATargetThatGoesAwayDoesNotLeapWhenSomethingIsCarriedOverIt) {
    shelf->move(shelf, {6, 0}, 4).ease(Ease::linear);
    moveTo(shelf->position());
    carryTo(shelf->position());
    // After 0.2 of 4 seconds it has done about a twentieth of its way; a swelling that ended the
    // move at its goal would put it past 3.
    TestApp::wait(0.2f);
    EXPECT_LT(shelf->position().x, 3);
}

TEST_F(Dragging, ATargetSwellsAlsoAfterTheOtherHandHasLetGo) {
    constexpr int other = 1;
    letEachFingerHold();
    Ref<Drag> fish = make("Fish", {-2, 3})->add<Drag>();
    carryTo({0, 2});
    input::fingerDown(other, mainCamera()->toScreen(fish->position()));
    game::step();
    input::fingerUp(other);
    game::step();
    moveTo(shelf->position());
    TestApp::wait(0.3f);
    EXPECT_FLOAT_EQ(shelf->object().localScale().x, 1.1f);
}

TEST_F(Dragging, WhoTakesThingsMayTurnRound) {
    shelf->object().setLocalScale({-1, 1});
    auto isTurned = [&] { return distance(shelf->object().localScale(), {-1, 1}) < 0.001f; };
    input::fingerDown(0, mainCamera()->toScreen(shelf->position()));
    TestApp::wait(0.1f);
    letGo();
    moveTo({0, -3});
    for (int frame = 0; frame < 20; frame++, game::step()) ASSERT_TRUE(isTurned()) << "a tap changes nothing";

    carryTo(shelf->position());
    TestApp::wait(0.3f);
    // Swelling leads away from zero: -1 - 0.1 = -1.1, where plain adding would shrink it to -0.9.
    EXPECT_LT(shelf->object().localScale().x, -1.05f) << "it swells on the side to which it looks";
    letGo();
    TestApp::wait(1);
    EXPECT_TRUE(isTurned());
}

}  // namespace drag_test
