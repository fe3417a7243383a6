#include "core/motion/rope.h"

#include <gtest/gtest.h>

#include "engine/game.h"

namespace {

struct Ropes : testing::Test {
    void SetUp() override {
        game::reset();
        auto holder = createObject("Rope");
        createObject("Top", holder);
        createObject("Hook", holder);
        rope = holder->add<Rope>();
        rope->line = holder->add<LineDrawing>();
        rope->length = 2;
        wait(0.1f);
    }
    void TearDown() override { game::reset(); }
    static void wait(float seconds) {
        for (int i = 0; i < std::lround(seconds * 60); i++) game::step();
    }
    /// It hangs about straight down from where it is held.
    void expectHanging() const {
        Vec2 way = rope->hook()->position() - rope->top()->position();
        EXPECT_NEAR(way.length(), 2, 0.05f);
        EXPECT_NEAR(way.angle(), -90, rope->swing + 1);
    }
    Ref<Rope> rope;
};

}  // namespace

TEST_F(Ropes, SwingBelowAPlaceThatMoves) {
    expectHanging();
    for (int i = 1; i <= 8; i++) {
        rope->top()->setPosition({i / 2.f, i / 8.f});
        game::step();
    }
    EXPECT_LT(rope->hook()->position().x, 3) << "the hook comes after";
    wait(2);
    expectHanging();
    rope->swing = 60;
    float left = 0, right = 0;
    for (int i = 0; i < 300; i++) {
        game::step();
        left = std::min(left, rope->hook()->position().x - 4);
        right = std::max(right, rope->hook()->position().x - 4);
    }
    EXPECT_NEAR(left, -std::sqrt(3), 0.02f);
    EXPECT_NEAR(right, std::sqrt(3), 0.02f);
}

TEST_F(Ropes, SwingForLongWhenTheyArePushed) {
    auto angle = [&] { return (rope->hook()->position() - rope->top()->position()).angle() + 90; };
    rope->swingOn(-40);
    float before = -40;
    wait(rope->period / 4);
    for (int half = 0; half < 5; half++) {
        EXPECT_LT(angle() * before, half == 0 ? 9999 : 0) << "to the other side";
        EXPECT_LT(std::abs(angle()), std::abs(before));
        EXPECT_GT(std::abs(angle()), 4);
        before = angle();
        wait(rope->period / 2);
    }
    wait(20);
    expectHanging();
}

TEST_F(Ropes, FollowWhatPullsAsFarAsTheyReach) {
    auto hand = createObject("Hand");
    hand->setPosition({0, -5});
    rope->pulled = hand;
    wait(0.1f);
    EXPECT_NEAR(rope->stretch(), 5, 0.01f);
    rope->reach = 3;
    wait(0.1f);
    EXPECT_NEAR(rope->stretch(), 3, 0.01f);
    EXPECT_NEAR(rope->line->length(), 3, 0.01f) << "pulled tight it is straight";
    rope->pulled = nullptr;
    wait(3);
    expectHanging();
}

TEST_F(Ropes, ShootTheirHookAndCallItBack) {
    rope->swing = 60;
    wait(0.1f);
    Vec2 before = rope->hook()->position();
    rope->shootTo({3, -4}, 0.5f);
    wait(1);
    EXPECT_EQ(rope->hook()->position(), (Vec2{3, -4}));
    EXPECT_TRUE(rope->isOut());
    rope->comeBack(0.5f);
    wait(0.25f);
    EXPECT_TRUE(rope->isOut());
    wait(0.3f);
    EXPECT_FALSE(rope->isOut());
    EXPECT_LT(distance(rope->hook()->position(), before), 0.4f) << "it swings on where it was shot";
}
