#include "rewards/ticket_playroom/toy_castle/toy_castle.h"

#include "engine/body.h"
#include "engine/test_device.h"
#include "rewards/ticket_playroom/tower_visit.h"

namespace ticket_playroom {

struct ToyCastle : TowerRegion {
    ToyCastle() : TowerRegion("ToyCastle") {}
    Ref<DovarWindow> window(int number) const {
        return thing(("Window" + std::to_string(number) + "/Room").c_str())->get<DovarWindow>();
    }
};

TEST_F(ToyCastle, WhatGoesInAtAWindowComesBack) {
    look(5);
    bring(monkey, 4);
    bring(boat, 9);
    game.drag(toy(monkey), window(2));
    EXPECT_EQ(toy(monkey)->spot(), window(2));
    game.wait(0.6f);
    EXPECT_FALSE(window(1)->shutter->isOpen) << "he can only be in one place";
    game.drag(toy(boat), window(1));
    EXPECT_FALSE(toy(boat)->spot());
    game.drag(toy(boat), window(2));
    EXPECT_FALSE(toy(boat)->spot());
    game.waitFor([&] { return !toy(monkey)->spot(); }, 5);
    EXPECT_LT(toy(monkey)->get<Body>()->speed.x, -5);
    game.waitFor([&] { return !findFirst<WindowDovar>()->isBusy; }, 3);
    EXPECT_TRUE(window(1)->shutter->isOpen);
    EXPECT_FALSE(window(2)->thought->isShown());
    EXPECT_TRUE(window(1)->thought->isShown());
    bring(boat, 4);
    game.drag(toy(boat), window(1));
    EXPECT_EQ(toy(boat)->spot(), window(1));
    game.waitFor([&] { return !toy(boat)->spot(); }, 6);
}

TEST_F(ToyCastle, WhatDovarThrowsOutFliesPastTheOtherWindows) {
    look(11);
    bring(monkey, 12);
    game.drag(toy(monkey), window(3));
    game.waitFor([&] { return !toy(monkey)->spot(); }, 5);
    game.waitFor([&] { return !toy(monkey)->isFalling(); }, 8);
    EXPECT_FALSE(toy(monkey)->spot());
}

TEST_F(ToyCastle, ATapCallsDovar) {
    look(5);
    auto dovar = findFirst<WindowDovar>();
    for (int number : {2, 1}) {
        game.tap(window(number));
        game.wait(1);
        EXPECT_EQ(dovar->object().parent(), window(number)->place);
    }
}

TEST_F(ToyCastle, TheCannonShootsInAtAWindow) {
    look(-4);
    bring(bell, -4);
    bring(monkey, -6);
    auto cannon = thing("Cannon/Barrel")->get<ToyCannon>();
    game.drag(toy(bell), cannon);
    EXPECT_FALSE(toy(bell)->spot()) << "it is too wide";
    game.drag(toy(monkey), cannon);
    ASSERT_EQ(toy(monkey)->spot(), cannon->slot);
    bring(monkey, -6);
    game.drag(toy(monkey), cannon->muzzle->position() + turned({0, 1.5f}, cannon->object().turn()));
    ASSERT_EQ(toy(monkey)->spot(), cannon->slot) << "let go before its mouth";

    Vec2 pivot = cannon->position(), goal = window(1)->position() - pivot;
    game.press(pivot + turned({0, 3}, cannon->object().turn()));
    for (int step = 1; step <= 10; step++) game.moveTo(pivot + turned({0, 3}, mix(-45.f, goal.angle() - 90, step / 10.f)));
    game.lift();
    ASSERT_TRUE(toy(monkey)->spot()) << "aiming is no shot";
    game.tap(toy(monkey));
    game.waitFor([&] { return toy(monkey)->spot() == window(1); }, 1);
    game.waitFor([&] { return !toy(monkey)->spot(); }, 6);
}

TEST_F(ToyCastle, ABeamThrowsBackFasterThanItWasHit) {
    look(-5);
    auto beam = thing("Beam1");
    game.drag(beam->position() + Vec2{1.6f, 1}, beam->position() + Vec2{2, -0.4f});
    EXPECT_GT(std::abs(std::remainder(beam->turn() - 35, 360.f)), 10) << "the finger turns it";
    game.wait(3);
    beam->setTurn(0);
    auto ball = thing("Ball2")->get<Throwable>();
    ball->setPosition(beam->position() - Vec2{0, 3});
    ball->shoot({0, 12});
    game.wait(0.2f);
    EXPECT_GT(ball->get<Body>()->speed.length(), 13);
}

TEST(TicketPlayroom, TheNextVisitFindsTheCannonLoadedAndDovarAtWork) {
    TestDevice tablet;
    auto slot = [] { return findFirst<ToyCannon>()->slot; };
    {
        Play child("TicketPlayroom");
        child.wait(0.5f);
        toy(monkey)->putInto(*slot());
        toy(boat)->putInto(*findFirst<WindowDovar>()->windows[2]);
        child.wait(1);
        tablet.close();
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(0.3f);
    EXPECT_TRUE(toy(boat)->spot());
    again.waitFor([] { return !toy(boat)->spot(); }, 6);
    EXPECT_EQ(toy(monkey)->spot(), slot());
}

}  // namespace ticket_playroom
