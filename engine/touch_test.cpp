#include "engine/touch.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/tappable.h"
#include "engine/tree.h"

namespace engine_test {

std::string felt;
void feel(const std::string& what) { felt += (felt.empty() ? "" : " ") + what; }

class Touched : public Component {
public:
    COMPONENT(Touched, Component)
    std::function<void()> onPress, onDrag, onRelease;
    void pressed() override {
        feel(name() + "+");
        if (onPress) onPress();
    }
    void dragged() override {
        feel(name() + "=");
        if (onDrag) onDrag();
    }
    void released() override {
        feel(name() + (isTouchLost() ? "lost" : "-"));
        if (onRelease) onRelease();
    }
};
class Sparkle : public Component {
public:
    COMPONENT(Sparkle, Component)
    void pressed() override { feel("sparkle"); }
};
class Friend : public Tappable {
public:
    COMPONENT(Friend, Tappable)
    void tapped() override { feel("friend"); }
};
class Circled : public Friend {
public:
    COMPONENT(Circled, Friend)
    void dragged() override {}
};
class Giggler : public Component {
public:
    COMPONENT(Giggler, Component)
    void pressed() override { feel("giggles"); }
    bool answersAlways() const override { return true; }
};
class Pedal : public Component {
public:
    COMPONENT(Pedal, Component)
    void pressed() override {}
    void released() override {}
    bool isToBeHeld() const override { return true; }
};
class Hovered : public Component {
public:
    COMPONENT(Hovered, Component)
    void hovered() override { feel(name() + "~"); }
    void hoverEnded() override { feel(name() + "."); }
};

struct Touches : testing::Test {
    void SetUp() override {
        frame();
        back = make("back", {0, 0}, 4);
        front = make("front", {0, 0}, 2);
    }
    void TearDown() override { game::reset(); }

    static Ref<Touched> make(const std::string& name, Vec2 place, float size) {
        auto object = createObject(name);
        object->setPosition(place);
        object->add<Box>()->size = {size, size};
        return object->add<Touched>();
    }
    static Vec2 screen(Vec2 world) { return Vec2{screenWidth() / 2, screenHeight / 2} + world * 108; }
    static void down(Vec2 world, int finger = 0) { input::fingerDown(finger, screen(world)); }
    static void move(Vec2 world, int finger = 0) { input::fingerMoved(finger, screen(world)); }
    static void up(int finger = 0) { input::fingerUp(finger); }
    /// What was felt in one frame.
    static std::string frame() {
        felt.clear();
        game::step();
        return felt;
    }
    Ref<Touched> back, front;
};

TEST_F(Touches, ThePressGoesToTheFrontMostThatHandlesTouches) {
    auto glass = createObject("glass");
    glass->add<Box>()->size = {9, 9};  // handles none, so it is not in the way
    front->object().add<Sparkle>();
    down({0, 0});
    EXPECT_EQ(frame(), "front+ sparkle") << "all components of the object, in their order";
    EXPECT_EQ(frame(), "front=") << "moved or not";
    front->get<Box>()->setOn(false);
    move({6, 3});
    EXPECT_EQ(frame(), "front=") << "it keeps the finger";
    up();
    EXPECT_EQ(frame(), "front-");
    EXPECT_EQ(frame(), "");
    front->get<Box>()->setOn(true);
    front->setOn(false);
    front->object().get<Sparkle>()->setOn(false);
    down({0, 0});
    EXPECT_EQ(frame(), "back+");
}

TEST_F(Touches, AQuickTapIsSeenByAll) {
    down({0, 0});
    up();
    EXPECT_EQ(frame(), "front+");
    EXPECT_TRUE(isPointerPressed() && isPointerDown() && !isPointerReleased());
    EXPECT_EQ(frame(), "front-");
    EXPECT_TRUE(!isPointerPressed() && !isPointerDown() && isPointerReleased());
    EXPECT_EQ(frame(), "");
    EXPECT_FALSE(isPointerReleased());
    EXPECT_TRUE(fingers().empty());

    // Two fingers take turns so fast that one lifts and the other comes within a frame.
    down({0, 0}, 1);
    frame();
    up(1);
    down({1.9f, 1.9f}, 2);
    EXPECT_EQ(frame(), "front-");
    EXPECT_EQ(frame(), "back+");
}

TEST_F(Touches, TheFramesOfASlowPictureShareWhatFingersHaveDoneMeanwhile) {
    down({0, 0});
    frame();
    std::vector<float> places;
    for (int picture = 0; picture < 2; picture++) {
        for (float way : {0.1f, 0.2f, 0.3f, 0.4f, 0.5f}) move({static_cast<float>(picture) / 2 + way, 0});
        if (picture == 1) up();
        steps::shareTouches(3);
        for (int i = 0; i < 3; i++) {
            frame();
            places.push_back(std::round(fingers().at(0).position().x * 10));
        }
    }
    EXPECT_EQ(places, (std::vector<float>{2, 4, 5, 7, 9, 10})) << "a drawn circle would be a square";
    EXPECT_TRUE(fingers().at(0).isGone) << "nothing is heard later than before";
}

TEST_F(Touches, ALostFingerIsToldBeforeTheFrameEnds) {
    struct {
        const char* how;
        std::function<void()> lose;
    } cases[] = {
        {"hidden", [&] { front->hide(); }},
        {"the app pauses", [&] { game::pause(true); }},
        {"another scene is put on top", [&] { putAside(""); }},
        {"destroyed", [&] { front->destroy(); }},
    };
    for (auto& [how, lose] : cases) {
        down({0, 0});
        frame();
        felt.clear();
        lose();
        game::step();
        EXPECT_EQ(felt, "frontlost") << how;
        up();
        EXPECT_EQ(frame(), "") << how;
        game::pause(false);
        takeBack("");
        if (front) front->show();
    }
}

TEST_F(Touches, ARunningGestureCanBeHandedOn) {
    front->onPress = [&] {
        auto copied = copy(back);
        copied->object().name = "copy";
        handTouchTo(copied);
    };
    down({0, 0});
    EXPECT_EQ(frame(), "front+");
    EXPECT_EQ(frame(), "copy=");
    up();
    EXPECT_EQ(frame(), "copy-");
}

/// As when a thing is pulled out of a panel, and another one lies behind the panel.
TEST_F(Touches, WhatIsHandedOnLiesWhereTheOtherLay) {
    front->object().group = "UI";
    front->onDrag = [&] { handTouchTo(make("pulled", {3, 0}, 1)); };
    down({0, 0});
    frame();
    move({1, 0});
    frame();
    EXPECT_EQ(draggedObject()->name, "pulled");
}

TEST_F(Touches, WhatLiesBeneathIsHoveredOver) {
    back->object().add<Hovered>();
    down({0, 0});
    EXPECT_EQ(frame(), "front+ back~");
    EXPECT_EQ(frame(), "front= back~");
    move({5, 0});
    EXPECT_EQ(frame(), "front= back.");
    move({0, 0});
    frame();
    up();
    EXPECT_EQ(frame(), "front- back.");
}

TEST_F(Touches, WhatTheInterfaceCoversGetsNoPress) {
    auto button = make("button", {0, 0}, 1);
    button->object().group = "UI";
    button->onRelease = [&] { button->object().hide(); };
    down({0, 0});
    EXPECT_EQ(frame(), "button+");
    EXPECT_TRUE(isPointerOverInterface());
    up();
    EXPECT_EQ(frame(), "button-");
    EXPECT_TRUE(isPointerOverInterface()) << "the tap that closes a panel does not reach what lay behind it";
    button->object().show();
    button->setOn(false);
    down({0, 0});
    EXPECT_EQ(frame(), "") << "one that is switched off is still there";
    up();
    frame();
    down({0.8f, 0});
    EXPECT_EQ(frame(), "front+");
    EXPECT_FALSE(isPointerOverInterface());
    up();
    frame();  // what it calls lives no longer than this test
}

TEST_F(Touches, AQuickTapOnWhatHasJustOpenedGoesNowhere) {
    constexpr int whileNew = 29;
    passOverQuickTaps();
    down({0, 0});
    frame();
    up();
    for (int i = 0; i < whileNew; i++) EXPECT_EQ(frame(), "");
    EXPECT_EQ(frame(), "");

    down({0, 0}, 1);
    frame();
    passOverQuickTaps();
    down({1.5f, 1.5f}, 2);
    up(1);
    EXPECT_EQ(frame(), "front-") << "what began before is not lost";
    move({1.6f, 1.6f}, 2);
    for (int i = 1; i < whileNew; i++) EXPECT_EQ(frame(), "");
    EXPECT_EQ(frame(), "back+") << "a finger that stays is felt";
    EXPECT_EQ(frame(), "back=");
    up(2);
    EXPECT_EQ(frame(), "back-");
}

TEST_F(Touches, OneFingerCountsUnlessItIsAWrist) {
    make("floor", {0, -4.7f}, 0.5f);
    down({1.5f, 1.5f}, 1);
    EXPECT_EQ(frame(), "back+");
    down({0, 0}, 2);
    EXPECT_EQ(frame(), "back=");
    EXPECT_EQ(fingers().size(), 2u) << "the others can be read";
    up(1);
    up(2);
    frame();
    frame();

    down({0, -4.7f}, 3);
    EXPECT_EQ(frame(), "floor+");
    down({0, 0}, 4);
    EXPECT_EQ(frame(), "floorlost front+");
    EXPECT_EQ(pointer().id, 4);
    up(3);
    EXPECT_EQ(frame(), "front=");
}

TEST_F(Touches, AFingerThatOnlyRestsGivesWay) {
    make("side", {-6.5f, 0}, 0.5f);
    down({-6.5f, 0}, 1);  // a thumb that holds the glass
    EXPECT_EQ(frame(), "side+");
    for (int finger : {2, 3}) {
        down({0, 0}, finger);
        EXPECT_EQ(frame(), finger == 2 ? "sidelost front+" : "front+");
        up(finger);
        EXPECT_EQ(frame(), "front-");
    }
    up(1);
    frame();
    down({-6.5f, 0}, 1);
    frame();
    move({-5, 0}, 1);  // it carries something away
    frame();
    down({0, 0}, 2);
    EXPECT_EQ(frame(), "side=");
    up(1);
    up(2);
    frame();
    frame();

    for (bool isDrawing : {false, true}) {
        down({4, 3}, 4);  // on nothing
        frame();
        if (isDrawing) move({5, 3}, 4);
        frame();
        down({0, 0}, 5);
        EXPECT_EQ(frame(), isDrawing ? "" : "front+");
        up(4);
        up(5);
        frame();
        frame();
    }
}

TEST_F(Touches, AHandThatLiesOnAFriendGivesWayOnceItIsNoTapAnyMore) {
    auto beside = createObject("beside");
    beside->setPosition({-4, 0});
    beside->add<Box>()->size = {1, 1};
    beside->add<Friend>();
    beside->add<Sparkle>();  // which answers at once
    for (bool isTap : {true, false}) {
        down({-4, 0}, 1);
        EXPECT_EQ(frame(), "sparkle");
        for (int left = isTap ? 20 : 80; left > 0; left--) frame();
        down({0, 0}, 2);
        EXPECT_EQ(frame(), isTap ? "" : "front+");
        up(1);
        EXPECT_EQ(frame(), isTap ? "friend" : "front=");
        up(2);
        frame();
        frame();
    }
    down({-4, 0}, 1);
    for (int left = 80; left > 0; left--) frame();
    down({4, 3}, 2);
    frame();
    EXPECT_EQ(pointer().id, 2) << "also to one that draws where nothing lies";
}

TEST_F(Touches, BothHandsTapAtOnce) {
    for (float x : {-4.f, 4.f}) {
        auto friendly = createObject("friend");
        friendly->setPosition({x, 3});
        friendly->add<Box>()->size = {1, 1};
        friendly->add<Friend>();
    }
    for (int between : {0, 5}) {
        down({-4, 3}, 1);
        for (int left = between; left > 0; left--) frame();
        down({4, 3}, 2);
        frame();
        down({0, 0}, 3);
        EXPECT_EQ(frame(), "") << "what is carried needs a finger of its own";
        EXPECT_EQ(pointer().id, 1) << "who draws from there draws on";
        up(1);
        EXPECT_EQ(frame(), "friend");
        up(2);
        EXPECT_EQ(frame(), "friend");
        up(3);
        frame();
    }
    down({-4, 3}, 1);
    down({-3.8f, 3}, 2);
    frame();
    up(1);
    up(2);
    EXPECT_EQ(frame(), "friend") << "two fingers on one thing are one tap";
    down({-4, 0}, 1);
    frame();
    down({4, 3}, 2);
    frame();
    up(2);
    EXPECT_EQ(frame(), "friend") << "though the first hand has missed";
    up(1);
    frame();
    findObject("friend")->add<Circled>();
    down({-4, 3}, 1);
    frame();
    down({4, 3}, 2);
    frame();
    up(2);
    EXPECT_EQ(frame(), "") << "the first one may be drawing around it";
}

TEST_F(Touches, AHandThatHoldsTheGlassPlaysOnlyOnceItComesIn) {
    down({-6.5f, 0}, 1);
    down({0, -4.8f}, 2);
    down({3, 0}, 3);
    frame();
    ASSERT_EQ(playingFingers().size(), 1u);
    EXPECT_EQ(playingFingers()[0].id, 3);
    move({-5, 0}, 1);
    frame();
    ASSERT_EQ(playingFingers().size(), 2u);
    EXPECT_TRUE(playingFingers()[0].isNew);
    move({-6.5f, 0}, 1);  // back at the edge it still plays
    frame();
    EXPECT_EQ(playingFingers().size(), 2u);
    EXPECT_FALSE(playingFingers()[0].isNew);
}

TEST_F(Touches, EachFingerCanHoldAnObjectOfItsOwn) {
    letEachFingerHold();
    std::vector<int> who;
    front->onPress = back->onDrag = [&] { who.push_back(touchingFinger().id); };
    down({1.5f, 1.5f}, 1);
    down({0, 0}, 2);
    EXPECT_EQ(frame(), "back+ front+");
    EXPECT_EQ(frame(), "back= front=");
    EXPECT_EQ(who, (std::vector<int>{2, 1}));
    down({0.1f, 0}, 3);
    EXPECT_EQ(frame(), "back= front=") << "thumb and forefinger do not pull at the same thing";
    up(1);
    EXPECT_EQ(frame(), "back- front=");
}

TEST_F(Touches, AFingerThatOnlyLiesOnAThingLeavesItToTheNextOne) {
    letEachFingerHold();
    down({0, 0}, 1);
    for (int i = 0; i < 70; i++) frame();
    down({0.1f, 0}, 2);
    EXPECT_EQ(frame(), "front= frontlost front+");
    move({1, 0}, 2);
    frame();
    for (int i = 0; i < 70; i++) frame();
    down({0, 0}, 3);
    EXPECT_EQ(frame(), "front=") << "who has carried it keeps it";
}

TEST_F(Touches, ATapMaySlideBySome3MillimetresOnEachGlass) {
    struct {
        const char* what;
        float width, height, slides, moves;
    } cases[] = {{"a tablet", 1440, 0, 22, 27}, {"a phone", 2400, 0, 50, 60}, {"a small tablet", 1728, 115, 28, 36}};
    for (auto& [what, width, height, slides, moves] : cases) {
        setScreenWidth(width);
        input::glassHeight = height;
        Vec2 start = screen({0, 0});
        for (float way : {slides, moves}) {
            input::fingerDown(0, start);
            frame();
            input::fingerMoved(0, start + Vec2{way, 0});
            frame();
            EXPECT_EQ(pointer().hasStayed, way == slides) << what;
            input::fingerMoved(0, start);
            frame();
            EXPECT_EQ(pointer().hasStayed, way == slides) << what << ": what was away is no tap any more";
            up();
            frame();
        }
    }
    setScreenWidth(1440);
    input::glassHeight = 0;
}

TEST_F(Touches, AFingerThatRestsDoesNotTremble) {
    constexpr float tremble = 2;  // pixels
    down({0, 0});
    frame();
    for (float way : {0.f, 1.f, -1.f}) {
        Vec2 rest = screen({way, 0}), place;
        for (int i = 0; i < 20; i++) {
            input::fingerMoved(0, rest + turned({tremble, 0}, 100 * static_cast<float>(i)));
            frame();
            if (i == 10) place = pointer().screen;
            EXPECT_TRUE(i <= 10 || pointer().screen == place) << way;
        }
        EXPECT_LT(distance(place, rest), 2 * tremble) << "it is where the finger is";
    }
    for (int i = 0; i < 20; i++) {
        float before = pointer().screen.x;
        input::fingerMoved(0, screen({-1, 0}) + Vec2{static_cast<float>(i), 0});
        frame();
        EXPECT_LE(pointer().screen.x, before + 1.01f) << "it sets out without a leap";
    }
}

TEST_F(Touches, WhatIsPushedGivesALittleAndCatchesUp) {
    Finger finger{.start = {100, 100}};
    float before = 0;
    for (float way = 0; way < 100; way++) {
        finger.screen = {100 + way, 100};
        float gone = finger.pushing().x - 100;
        EXPECT_TRUE(gone >= before && gone <= before + 2 && gone <= way) << way << ": without a leap";
        before = gone;
    }
    EXPECT_EQ(finger.pushing(), finger.screen);
}

TEST_F(Touches, ATapCountsAlsoWhenTheFingerSlipsOff) {
    auto small = createObject("small");
    small->setPosition({-4, 0});
    small->add<Box>()->size = {1, 1};
    small->add<Friend>();
    for (float way : {0.15f, 1.f}) {
        down({-3.55f, 0});
        frame();
        move({-3.55f + way, 0});
        frame();
        up();
        EXPECT_EQ(frame(), way < 1 ? "friend" : "");
    }
}

/// A wrist or a thumb that holds the device rolls a little now and then.
TEST_F(Touches, AFingerThatHasComeToRestGivesWay) {
    auto wait = [](int frames) {
        for (; frames > 0; frames--) frame();
    };
    for (float way : {0.2f, 1.f}) {  // a little, and out of the edge where hands lie
        input::fingerDown(1, {60, 540});
        frame();
        input::fingerMoved(1, {60 + way * 108, 540});
        wait(way < 1 ? 1 : 70);
        EXPECT_TRUE(isResting(pointer()));
        down({0, 0}, 2);
        EXPECT_EQ(frame(), "front+") << way;
        up(1);
        up(2);
        wait(2);
    }
    struct {
        const char* how;
        float moves;
        int frames;
        Vec2 next;
        bool givesWay;
    } cases[] = {
        {"it has just taken something up", 0, 100, {1.5f, 1.5f}, false},
        {"it only lies there", 0, 200, {1.5f, 1.5f}, true},
        {"the next one finds nothing", 0, 200, {5, 0}, false},
        {"it has carried it there", 1, 200, {1.5f, 1.5f}, false},
    };
    for (auto& [how, moves, frames, next, givesWay] : cases) {
        down({0, 0}, 1);
        frame();
        move({moves, 0}, 1);
        wait(frames);
        down(next, 2);
        EXPECT_EQ(frame(), givesWay ? "frontlost back+" : "front=") << how;
        up(1);
        up(2);
        wait(2);
    }

    for (bool findsSomething : {false, true}) {  // while a line is drawn
        down({4, 3}, 1);
        frame();
        move({5, 3}, 1);
        wait(70);
        down(findsSomething ? Vec2{0, 0} : Vec2{5, -3}, 2);
        frame();
        EXPECT_EQ(pointer().id, findsSomething ? 2 : 1);
        up(1);
        up(2);
        wait(2);
    }
}

TEST_F(Touches, WhatIsToBeHeldKeepsAFingerThatLiesThere) {
    auto pedal = createObject("pedal");
    pedal->setPosition({-4, 0});
    pedal->add<Box>()->size = {1, 1};
    pedal->add<Pedal>();
    down({-4, 0}, 1);
    for (int i = 0; i < 300; i++) frame();
    down({0, 0}, 2);
    EXPECT_EQ(frame(), "");
}

TEST_F(Touches, OfTwoFingersThatComeTogetherTheOneThatFindsSomethingCounts) {
    for (bool isFirst : {true, false}) {
        down(isFirst ? Vec2{0, 0} : Vec2{4, 3}, 1);
        down(isFirst ? Vec2{4, 3} : Vec2{0, 0}, 2);
        EXPECT_EQ(frame(), "front+");
        up(1);
        up(2);
        EXPECT_EQ(frame(), "front-");
        frame();
    }
    front->setPosition({-6, 0});
    down({-6.5f, 0}, 1);
    down({1.5f, 1.5f}, 2);
    EXPECT_EQ(frame(), "back+") << "the one at the edge holds the device";
}

TEST_F(Touches, WhoHoldsTheDeviceDoesNotKeepWhatLiesThere) {
    front->setPosition({-6, 0});
    down({-6.5f, 0});
    for (int i = 0; i < 170; i++) frame();
    EXPECT_EQ(felt, "front=") << "it may still be carried";
    std::string all;
    for (int i = 0; i < 20; i++) all += frame() + " ";
    EXPECT_NE(all.find("frontlost"), all.npos);
    EXPECT_EQ(felt, "");
    move({-6, 0});
    EXPECT_EQ(frame(), "front+ front=") << "if the finger moves on, it was meant";
    up();
    frame();
    down({-6.5f, 0});
    frame();
    move({-6, 0});
    EXPECT_EQ(frame(), "front=") << "the next touch is a new one";
}

TEST_F(Touches, InALockedWorldOnlyTheInterfaceHearsOfTheFingerAndWhoAlwaysAnswers) {
    bool isLocked = true;
    auto former = std::exchange(isWorldLocked, [&] { return isLocked; });
    down({0, 0});
    EXPECT_EQ(frame(), "");
    up();
    frame();
    front->object().add<Giggler>();
    down({0, 0});
    EXPECT_EQ(frame(), "giggles");
    isLocked = false;
    EXPECT_EQ(frame(), "") << "who was not pressed hears nothing later on, either";
    up();
    EXPECT_EQ(frame(), "");

    down({0, 0});
    EXPECT_EQ(frame(), "front+ giggles");
    isLocked = true;
    EXPECT_EQ(frame(), "") << "what is in the hand waits";
    isLocked = false;
    EXPECT_EQ(frame(), "front=");
    isLocked = true;
    up();
    EXPECT_EQ(frame(), "frontlost") << "neither a tap nor a drop";

    front->object().group = "UI";
    down({0, 0});
    EXPECT_EQ(frame(), "front+ giggles");
    up();
    EXPECT_EQ(frame(), "front-");
    isWorldLocked = former;
}

}  // namespace engine_test
