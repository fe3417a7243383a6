#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace bow_and_ghosts {

struct BowAndGhosts : testing::Test {
    Play game{"BowAndGhosts"};
    BowAndGhostsGame& night = *game.first<BowAndGhostsGame>();

    void waitForArrow() {
        game.waitFor([&] { return night.bow && night.bow->arrowCollider->isOn(); }, 20);
    }
    void shootAt(const Play::Target& target) {
        waitForArrow();
        game.drag(night.bow->arrow, target);
    }
    void openHouse() {
        shootAt(night.house);
        game.waitFor([&] { return night.house->isOpen; }, 4);
    }
    Ref<Ghost> nextGhost(bool withGift) {
        waitForArrow();
        for (auto& ghost : night.ghosts)
            if (ghost && ghost->get<Collider>()->isOn() && ghost->giftBox->isShown() == withGift) return ghost;
        return nullptr;
    }
    void shootWave(bool giftLast) {
        for (bool withGift : {!giftLast, giftLast})
            while (auto ghost = nextGhost(withGift)) {
                int before = night.hitCount;
                EXPECT_TRUE(night.help->next().goal->get<Ghost>()) << "there is one left to point at";
                shootAt(ghost->position());
                game.waitFor([&] { return night.hitCount == before + 1; }, 4);
                if (night.hitCount == night.ghostCount) return;
            }
    }
};

TEST_F(BowAndGhosts, PlaysToItsReward) {
    game.tap(night.house->position() + Vec2{0, 1});  // an impatient child knocks at the door
    shootAt(Vec2{-4, 3});
    waitForArrow();
    EXPECT_FALSE(night.house->isOpen) << "there was nothing but air";

    openHouse();
    for (int wave = 1; wave <= 3; wave++) {
        game.waitFor([&] { return !night.ghosts.empty() && night.bow->arrowCollider->isOn(); }, 15);
        EXPECT_GE(night.ghostCount, 5);
        EXPECT_EQ(night.ghosts.size(), static_cast<size_t>(night.ghostCount));
        shootWave(wave == 2);
        game.waitFor([&] { return night.wavesDone == wave; }, 1.5f);
        EXPECT_EQ(night.bowIndex + (wave == 2), wave) << "each wave brings another bow";
        if (wave == 2) game.waitFor([&] { return night.bowIndex == 2; }, 1);
    }
    EXPECT_EQ(night.moonlight->fill, 1);
    game.waitFor([&] { return night.endCircle->isShown(); }, 9);
    EXPECT_EQ(night.daraAnimator->state(), "dance");
    game.waitFor("MiniGame", 3);
}

TEST_F(BowAndGhosts, TheWayEndsUnderTheFinger) {
    for (Vec2 target : {Vec2{8, 5}, Vec2{-3, 2}, Vec2{0, 4}, Vec2{0, -2}, Vec2{6, -1}, Vec2{0.01f, 0}}) {
        float height = std::max(0.01f, target.y + target.length() / 5);
        Launch launch = ArrowOnBow::pathTo(target, height);
        EXPECT_LT(distance(launch.placeAfter(launch.time), target), 0.01f) << target.x << " " << target.y;
    }
}

TEST_F(BowAndGhosts, TheWayLeadsToAnyFingerUntilTheArrowIsFound) {
    auto& way = night.line->points;
    Vec2 beside{-1, 2};
    waitForArrow();
    game.press(beside);
    game.wait(0.1f);
    ASSERT_FALSE(way.empty());
    EXPECT_LT(distance(way.back(), beside), 0.1f);
    game.lift();
    game.press(mainCamera()->view().min + Vec2{0.2f, 0.2f});
    game.wait(0.1f);
    EXPECT_TRUE(way.empty()) << "a thumb only holds the device there";
    game.lift();

    shootAt(beside);
    waitForArrow();
    game.press(beside);
    game.wait(0.1f);
    EXPECT_TRUE(way.empty());
}

TEST_F(BowAndGhosts, BoardsFlyOnWhateverTheHouseDoes) {
    openHouse();
    auto board = game.first<FlyingBoard>();
    game.tap(night.house);
    game.waitFor([&] { return board->position().y < -6; }, 2);
}

TEST_F(BowAndGhosts, TheOpenHouseIsNoTargetAnyMore) {
    openHouse();
    waitForArrow();
    int ghosts = static_cast<int>(night.ghosts.size());
    for (auto& ghost : night.ghosts) ghost->get<Collider>()->setOn(false);
    shootAt(night.house->position() + Vec2{0, 1});
    game.wait(0.1f);
    EXPECT_FALSE(night.bow->arrowCollider->isOn());
    waitForArrow();
    EXPECT_EQ(static_cast<int>(night.ghosts.size()), ghosts) << "no second wave came out";
    EXPECT_EQ(night.hitCount, 0);
}

TEST(BowAndGhostsAtRandom, AnyChildCanPlayIt) { childPlays("BowAndGhosts", 600); }

}  // namespace bow_and_ghosts
