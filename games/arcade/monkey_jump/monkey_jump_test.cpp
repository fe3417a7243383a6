#include "games/arcade/monkey_jump/monkey_jump.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/touch.h"

namespace monkey_jump {

TEST(MonkeyLeap, GoesThroughItsTargetOnTheWayDown) {
    struct Case {
        Vec2 target;
        float height, time, speed;
    };
    for (auto& one :
         std::vector<Case>{{{4, 3}, 4, 1.3546f, 9.3381f}, {{-4, 3}, 4, 1.3546f, 9.3381f}, {{0, 0}, 0.5f, 0.6386f, 3.1321f}}) {
        Leap leap = Leap::to(one.target, one.height);
        EXPECT_NEAR(leap.time, one.time, 0.0005f);
        EXPECT_NEAR(leap.speed.length(), one.speed, 0.0005f);
        EXPECT_LT(distance(leap.at(leap.time), one.target), 0.001f);
    }
}

struct MonkeyJump : testing::Test {
    Play game{"MonkeyJump"};
    MonkeyJumpGame& manager = *game.first<MonkeyJumpGame>();
    Monkey& monkey = *manager.monkey;

    void waitUntilReady() {
        game.waitFor([&] { return !monkey.isBusy; });
    }
    Ref<Tree> nextTree() { return manager.trees.at(monkey.treesPassed); }
    void leapTo(Vec2 place) { game.drag(Ref<Object>(&monkey.object()), place); }
    void openGift() {
        game.waitFor([&] { return manager.giftHand->isShown(); }, 4);
        game.tap(manager.trees.at(monkey.treesPassed - 1)->giftBox);
    }
};

TEST_F(MonkeyJump, PlaysToItsReward) {
    game.wait(1);
    leapTo({16, 0});  // an impatient child pulls before it is time
    for (int tree = 1; tree <= 9; tree++) {
        waitUntilReady();
        EXPECT_EQ(monkey.treesPassed, tree - 1);
        auto next = nextTree();
        bool isOntoTheGift = tree == 4;
        Vec2 finger = tree == 2 ? Vec2{0, -2} : Vec2{-0.9f, 0.3f};  // a trunk is as good as its top
        leapTo(isOntoTheGift ? next->giftBox->position() + Vec2{0, 0.8f} : next->position() + finger);
        if (!isOntoTheGift) openGift();
        game.waitFor([&] { return manager.barFill->fill > (tree - 0.01f) / 9; }, 15);
    }
    EXPECT_GT(manager.bananaCount, 20);
    game.waitFor([&] { return manager.endPanel->isShown(); }, 15);
    game.waitFor("MiniGame", 10);
}

TEST_F(MonkeyJump, AWrongLeapEndsInTheRiverAndBackOnTheTree) {
    waitUntilReady();
    Vec2 home = monkey.position();
    game.tap(Ref<Object>(&monkey.object()));
    waitUntilReady();
    game.waitFor([&] { return manager.hand->object().isShown(); }, 3);  // a mere tap needs help
    leapTo(home + Vec2{4, 2});
    game.wait(2.2f);
    EXPECT_TRUE(monkey.isBusy);
    EXPECT_LT(monkey.position().y, home.y);
    game.waitFor([&] { return !monkey.isBusy; }, 4);
    EXPECT_EQ(monkey.position(), home);
    EXPECT_EQ(monkey.treesPassed, 0);

    game.tap(Ref<Object>(&monkey.object()));  // only a hop on its own tree
    EXPECT_TRUE(monkey.isBusy);
    game.waitFor([&] { return !monkey.isBusy; }, 1.5f);
    EXPECT_LT(distance(monkey.position(), home), 0.01f);
}

TEST_F(MonkeyJump, AChildThatTapsTheGiftIsShownTheWay) {
    waitUntilReady();
    leapTo(nextTree()->position());
    openGift();
    waitUntilReady();
    for (int taps = 0; taps < 3; taps++) {
        game.wait(1);
        game.tap(nextTree()->giftBox);
    }
    game.waitFor([&] { return manager.hand->object().isShown(); }, 2);
}

TEST_F(MonkeyJump, TheWayOfTheLeapEndsAtTheFinger) {
    waitUntilReady();
    game.press(Ref<Object>(&monkey.object()));
    for (float way : {0.1f, 1.f}) {
        Vec2 finger = pointer().position() + Vec2{way, 0};
        game.moveTo(finger);
        EXPECT_LT(distance(monkey.line->points.back(), finger), 0.06f) << way;
    }
    game.lift();
    game.waitFor([&] { return !monkey.isBusy; }, 2);  // it was still over its own tree
    EXPECT_EQ(monkey.treesPassed, 0);
}

TEST(MonkeyJumpAtRandom, AnyChildCanPlayIt) { childPlays("MonkeyJump", 600); }

}  // namespace monkey_jump
