#include <gtest/gtest.h>

#include "core/grown_ups/grown_up_popup.h"
#include "core/grown_ups/press_and_hold.h"
#include "core/localization/localization_manager.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace {

struct GrownUps : testing::Test {
    TestApp app;
    GameManager& manager = *GameManager::instance;
};

struct Gate : GrownUps {
    GrownUpPopup& gate = *createObject("Gate")->add<GrownUpPopup>();
    int opened = 0;

    void SetUp() override {
        gate.panel = createObject("Panel");
        gate.inputText = createObject("Input")->add<Text>();
        gate.viewEquation = createObject("Question")->add<Text>();
        ask();
    }
    void ask() {
        gate.askThen([this] { opened++; });
    }
    int answer() const {
        const std::string& question = gate.viewEquation->text;
        return question[0] - '0' + question[4] - '0';
    }
    void type(int number) {
        for (char digit : std::to_string(number)) gate.typeDigit(digit - '0');
    }
};

}  // namespace

TEST_F(Gate, OpensForTheRightSum) {
    for (int i = 0; i < 40; i++) {
        ask();
        ASSERT_EQ(gate.viewEquation->text.substr(1), " + " + gate.viewEquation->text.substr(4, 1) + " = ?");
        type(answer());
        EXPECT_EQ(opened, i + 1);
        EXPECT_FALSE(gate.panel->isShown());
    }
}

TEST_F(Gate, AWrongSumCanBeMended) {
    while (answer() < 10) ask();
    std::string question = gate.viewEquation->text;
    type(answer() == 18 ? 17 : answer() + 1);
    type(answer());  // too early: it still shakes its head
    EXPECT_EQ(opened, 0);
    TestApp::wait(0.3f);
    EXPECT_EQ(gate.inputText->text, "");
    EXPECT_EQ(gate.viewEquation->text, question);
    type(answer() / 10);
    EXPECT_EQ(opened, 0) << "a digit is still missing";
    ask();
    type(answer());
    EXPECT_EQ(opened, 1) << "a new question begins without the old digit";
}

namespace {

struct HeldButton : GrownUps {
    Ref<PressAndHold> button;
    int acted = 0;

    void SetUp() override {
        createObject("Camera")->add<Camera>();
        manager.notificationPanel = createObject("Message");
        manager.notificationPanel->hide();
        manager.notificationText = createObject("Words")->add<Text>();
        auto exit = createObject("Exit");
        exit->add<Box>()->size = Vec2{2, 2};
        button = exit->add<PressAndHold>();
        button->onHeld.add(button.get(), [this] { acted++; });
        TestApp::wait(0.1f);
    }
    static void touch(bool isDown, Vec2 at = {}) {
        isDown ? input::fingerDown(0, mainCamera()->toScreen(at)) : input::fingerUp(0);
        game::step();
    }
};

}  // namespace

TEST_F(HeldButton, ActsAfterTwoSecondsOnly) {
    touch(true);
    TestApp::wait(1.5f);
    EXPECT_TRUE(manager.notificationPanel->isShown());
    touch(false);
    TestApp::wait(1);
    EXPECT_EQ(acted, 0);
    EXPECT_FALSE(manager.notificationPanel->isShown());
    touch(true);
    TestApp::wait(1);
    input::fingerMoved(0, mainCamera()->toScreen({4, 0}));
    TestApp::wait(1.5f);
    EXPECT_EQ(acted, 0) << "the finger has left it";
    touch(false);
    touch(true);
    TestApp::wait(2.1f);
    EXPECT_EQ(acted, 1);
}

TEST_F(HeldButton, LettingGoCancelsThoughButtonsAreLocked) {
    touch(true);
    TestApp::wait(1);
    InputLock::Hold still(manager.buttonLock);
    touch(false);
    TestApp::wait(2);
    EXPECT_EQ(acted, 0);
}

TEST_F(HeldButton, FollowsTheGrownUpsSettingAndTheLock) {
    {
        InputLock::Hold still(manager.buttonLock);
        touch(true);
        TestApp::wait(2.1f);
        touch(false);
        EXPECT_EQ(acted, 0);
    }
    manager.gameData.isPressHoldOff = true;
    touch(true);
    EXPECT_EQ(acted, 1);
}
