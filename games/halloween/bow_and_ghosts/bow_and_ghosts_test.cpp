#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace bow_and_ghosts {

struct BowAndGhosts : testing::Test {
    Play game{"BowAndGhosts"};
    SceneManagerShootTheBhoot& night = *game.first<SceneManagerShootTheBhoot>();

    void waitForArrow() {
        game.waitFor([&] { return night.bow_Obj && night.bow_Obj->arrow_col->isOn(); }, 20);
    }
    void shootAt(const Play::Target& target) {
        waitForArrow();
        game.drag(night.bow_Obj->arrowSprite, target);
    }
    void openHouse() {
        shootAt(night.house);
        game.waitFor([&] { return night.house->tap; }, 4);
    }
    Ref<ShootTheBhootGhost> nextGhost(bool withGift) {
        waitForArrow();
        for (auto& ghost : night.allghost)
            if (ghost && ghost->get<Collider>()->isOn() && ghost->giftBox->isShown() == withGift) return ghost;
        return nullptr;
    }
    void shootWave(bool giftLast) {
        for (bool withGift : {!giftLast, giftLast})
            while (auto ghost = nextGhost(withGift)) {
                int before = night.hit_count;
                EXPECT_TRUE(night.help->next().goal->get<ShootTheBhootGhost>()) << "there is one left to point at";
                shootAt(ghost->position());
                game.waitFor([&] { return night.hit_count == before + 1; }, 4);
                if (night.hit_count == night.Ghost_Count) return;
            }
    }
};

TEST_F(BowAndGhosts, PlaysToItsReward) {
    game.tap(night.house->position() + Vec2{0, 1});  // an impatient child knocks at the door
    shootAt(Vec2{-4, 3});
    waitForArrow();
    EXPECT_FALSE(night.house->tap) << "there was nothing but air";

    openHouse();
    for (int wave = 1; wave <= 3; wave++) {
        game.waitFor([&] { return !night.allghost.empty() && night.bow_Obj->arrow_col->isOn(); }, 15);
        EXPECT_GE(night.Ghost_Count, 5);
        EXPECT_EQ(night.allghost.size(), static_cast<size_t>(night.Ghost_Count));
        shootWave(wave == 2);
        game.waitFor([&] { return night.round_count == wave; }, 1.5f);
        EXPECT_EQ(night.changecount + (wave == 2), wave) << "each wave brings another bow";
        if (wave == 2) game.waitFor([&] { return night.changecount == 2; }, 1);
    }
    EXPECT_EQ(night.progress_Bar->fill, 1);
    game.waitFor("MiniGame", 9);
}

TEST_F(BowAndGhosts, TheWayEndsUnderTheFinger) {
    for (Vec2 target : {Vec2{8, 5}, Vec2{-3, 2}, Vec2{0, 4}, Vec2{0, -2}, Vec2{6, -1}, Vec2{0.01f, 0}}) {
        float height = std::max(0.01f, target.y + target.length() / 5);
        Launch launch = ArrowProjectileMove::CalculatinPathWithHeight(target, height);
        EXPECT_LT(distance(launch.placeAfter(launch.time), target), 0.01f) << target.x << " " << target.y;
    }
}

TEST_F(BowAndGhosts, TheOpenHouseIsNoTargetAnyMore) {
    openHouse();
    waitForArrow();
    int ghosts = static_cast<int>(night.allghost.size());
    for (auto& ghost : night.allghost) ghost->get<Collider>()->setOn(false);
    shootAt(night.house->position() + Vec2{0, 1});
    game.wait(0.1f);
    EXPECT_FALSE(night.bow_Obj->arrow_col->isOn());
    waitForArrow();
    EXPECT_EQ(static_cast<int>(night.allghost.size()), ghosts) << "no second wave came out";
    EXPECT_EQ(night.hit_count, 0);
}

TEST(BowAndGhostsAtRandom, AnyChildCanPlayIt) { childPlays("BowAndGhosts", 600); }

}  // namespace bow_and_ghosts
