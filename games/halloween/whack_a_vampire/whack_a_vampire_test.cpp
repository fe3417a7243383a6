/*
 * Plays the vampire game with simulated taps and checks hits, weapons and the way to the reward.
 * The helpers wait for a coffin that can be touched and tap it, which at first means waiting until
 * night has fallen. As a hit counts later than its tap, the tests wait before they look at the
 * number.
 */
#include "games/halloween/whack_a_vampire/whack_a_vampire.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace whack_a_vampire {

struct WhackAVampire : testing::Test {
    Play game{"WhackAVampire"};
    WhackAVampireGame& night = *game.first<WhackAVampireGame>();

    Ref<Coffin> nextVampire() {
        Ref<Coffin> up;
        game.waitFor([&] {
            for (auto& coffin : game.all<Coffin>())
                if (coffin->collider->isOn()) return up = coffin, true;
            return false;
        });
        return up;
    }
    void hit() {
        int before = night.hits;
        game.tap(nextVampire());
        // The weapon needs 0.15 seconds to the vampire and 0.4 home before the hit counts, so 0.7
        // is enough.
        game.waitFor([&] { return night.hits == before + 1; }, 0.7f);
    }
};

TEST_F(WhackAVampire, PlaysToItsReward) {
    game.tap(Vec2{0, -3});  // an impatient child knocks on a coffin by day
    EXPECT_EQ(night.hits, 0);
    for (int hits = 0; hits < 19; hits++) {
        if (hits == 10) night.switchWeapon(false);
        hit();
    }
    // 19 of 20 hits, ten with the broom and nine with the pumpkin, make 0.95.
    EXPECT_FLOAT_EQ(night.moonlight->fill, 0.95f);
    EXPECT_TRUE(night.isPlaying);
    hit();
    EXPECT_EQ(night.moonlight->fill, 1);
    game.wait(2.5f);
    EXPECT_EQ(night.residents->allBelow<Figure>().size(), 5u) << "all vampires are out, and dance";
    game.waitFor("MiniGame", 4.2f);
}

TEST_F(WhackAVampire, AVampireIsHitOnceEachTimeHeComesUp) {
    auto coffin = nextVampire();
    Vec2 place = coffin->position();
    game.tap(place);
    game.tap(place);
    EXPECT_FALSE(coffin->collider->isOn());
    game.wait(0.8f);
    EXPECT_EQ(night.hits, 1);
}

TEST_F(WhackAVampire, BothHandsHit) {
    std::vector<Vec2> up;
    game.waitFor([&] {
        // Emptied at each look, so that the two found are up at the same moment.
        up.clear();
        for (auto& coffin : game.all<Coffin>())
            if (coffin->collider->isOn()) up.push_back(mainCamera()->toScreen(coffin->position()));
        return up.size() >= 2;
    });
    for (int hand = 0; hand < 2; hand++) {
        input::fingerDown(hand, up[hand]);
        game.wait(0.1f);
    }
    game.wait(0.7f);
    EXPECT_EQ(night.hits, 2) << "the second one came down before the first had lifted";
}

TEST_F(WhackAVampire, NobodyIsHitWhileAWeaponIsChosen) {
    auto broom = night.weapon;
    game.tap(findObject("Choose"));
    auto coffin = nextVampire();
    EXPECT_FALSE(touchableAt(coffin->position()) == &coffin->object());

    game.tap(findObject("TakePumpkin"));
    game.wait(1.1f);
    EXPECT_FALSE(broom) << "only one weapon hangs there";
    EXPECT_FALSE(night.isBroom);
    EXPECT_EQ(night.weapon->localPosition().y, 0);
    hit();
}

TEST_F(WhackAVampire, ANewWeaponStrikesEvenWhileItComesDown) {
    auto coffin = nextVampire();
    night.switchWeapon(false);
    game.tap(coffin);
    float nearest = 100;
    game.waitFor([&] {
        nearest = std::min(nearest, (night.weapon->position() - coffin->position()).length());
        return night.hits == 1;
    });
    // The pumpkin strikes from 1.5 beside and 1.5 above the coffin, about 2.12 away, so a weapon
    // that gets there comes nearer than 2.5.
    EXPECT_LT(nearest, 2.5f);
}

TEST_F(WhackAVampire, TheRewardCanBePlayedAlthoughTheWeaponsWereOpen) {
    night.hits = 19;
    game.tap(nextVampire());
    // The hit is still on its way, so the panel is open and the world locked when the game is won.
    game.tap(findObject("Choose"));
    game.waitFor("MiniGame", 8);
    EXPECT_FALSE(GameManager::instance->worldLock);
}

TEST(WhackAVampireAtRandom, AnyChildCanPlayIt) { childPlays("WhackAVampire", 600); }

}  // namespace whack_a_vampire
