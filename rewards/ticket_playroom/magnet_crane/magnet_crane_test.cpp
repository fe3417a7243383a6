#include "rewards/ticket_playroom/magnet_crane/magnet_crane.h"

#include "engine/animator.h"
#include "rewards/ticket_playroom/tower_visit.h"

namespace ticket_playroom {

struct MagnetCrane : TowerRegion {
    MagnetCrane() : TowerRegion("MagnetCrane") { look(0); }
    void bring(Ref<Movable> what, float x) {
        what->lieAt({middle + x, -6.5f});
        game.wait(0.5f);
    }
    /// The finger takes the magnet there, as seen from the region's middle.
    void carryMagnet(Vec2 to) {
        game.press(magnet->position() + hold);
        Vec2 from = magnet->position();
        for (int step = 1; step <= 30; step++) {
            game.moveTo(mix(from, to + Vec2{middle, 0}, step / 30.f) + hold);
            game.wait(1 / 60.f);
        }
    }
    Ref<CraneMagnet> magnet = thing("Crane/Magnet")->get<CraneMagnet>();
    Vec2 hold{0, -1};
};

TEST_F(MagnetCrane, TheMagnetTakesFourThings) {
    std::vector<Ref<Movable>> iron{toy(bell), toy(key)};
    for (auto name : {"Ball", "Gear", "Bolt"}) iron.push_back(thing(name)->get<Movable>());
    bring(toy(ball), 0);
    for (auto& one : iron) {
        bring(one, -2);
        carryMagnet({-2, -2});
        game.wait(0.7f);
        game.lift();
        bring(toy(ball), 0);
        game.wait(1);
    }
    EXPECT_EQ(magnet->content().size(), 4u);
    EXPECT_FALSE(iron.back()->spot());
    EXPECT_FALSE(toy(ball)->spot()) << "it is of rubber";
    for (auto& one : magnet->content()) EXPECT_GT(one->position().y, -8);
}

TEST_F(MagnetCrane, WhatComesTogetherHangsSideBySide) {
    toy(bell)->lieAt({middle - 1.5f, -6.5f});
    toy(key)->lieAt({middle + 1.5f, -6.5f});
    carryMagnet({0, -1});
    game.waitFor([&] { return magnet->content().size() == 2; }, 1);
    game.wait(0.5f);
    EXPECT_GT(std::abs(toy(bell)->position().x - toy(key)->position().x), 1);
}

TEST_F(MagnetCrane, ItIsGreedyForWhatTheChildHolds) {
    bring(toy(bell), 6);
    Vec2 poles = magnet->position() + Vec2{0, -5.5f};
    game.press(toy(bell));
    game.moveTo(poles);
    game.waitFor([&] { return magnet->get<Animator>()->state() == "greedy"; }, 1);
    EXPECT_FALSE(toy(bell)->spot());
    game.lift();
    game.waitFor([&] { return toy(bell)->spot() == magnet; }, 1);
    game.drag(toy(bell), Vec2{middle + 9, -5});
    game.wait(1);
    EXPECT_FALSE(toy(bell)->spot()) << "the child can take it away";
    EXPECT_EQ(magnet->get<Animator>()->state(), "idle");
}

TEST_F(MagnetCrane, AFlungMagnetSwingsFartherThanOneThatIsCarried) {
    auto swings = [&](float pace) {
        carryMagnet({-5, 0});
        for (float way = 0; way < 3; way += pace) {
            input::fingerMoved(0, mainCamera()->toScreen(Vec2{middle - 5 + way, 0} + hold));
            game.wait(1 / 60.f);
        }
        game.lift();
        float widest = 0;
        for (int frames = 0; frames < 200; frames++) {
            game.wait(1 / 60.f);
            widest = std::max(widest, magnet->position().x - thing("Crane/Trolley")->position().x);
        }
        return widest;
    };
    EXPECT_GT(swings(0.5f), swings(0.05f) * 1.5f);
}

TEST_F(MagnetCrane, TheTrolleyGoesAlongAndTheRopeHasAnEnd) {
    auto trolley = thing("Crane/Trolley");
    carryMagnet({8, 0});
    game.wait(0.5f);
    EXPECT_GT(trolley->position().x, middle + 5);
    EXPECT_TRUE(magnet->object().getAbove<Rope>()->pulled);
    look(20);
    game.moveTo(Vec2{middle + 28, -3});
    game.wait(1);
    EXPECT_FALSE(magnet->object().getAbove<Rope>()->pulled);
    game.lift();
    game.wait(4);
    EXPECT_NEAR(magnet->position().x, trolley->position().x, 1.5f);
}

}  // namespace ticket_playroom
