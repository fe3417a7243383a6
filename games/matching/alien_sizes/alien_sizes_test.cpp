#include "games/matching/alien_sizes/alien_sizes.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "engine/play.h"

namespace alien_sizes {

struct AlienSizes : testing::Test {
    Play game{"AlienSizes"};
    AlienSizesGame& space = *game.first<AlienSizesGame>();

    void waitForAliens() {
        game.waitFor([&] { return space.aliens[0]->collider->isOn(); }, 12);
    }
    std::string tootDoes() const { return game.first<Onlooker>()->get<Animator>()->state(); }
    /// The child sees that an alien fits by its size and colour.
    static Ref<Landing> landingFor(Ref<Alien> alien, const std::vector<Ref<Landing>>& landings) {
        for (auto& one : landings)
            if (one->object().scale().x == alien->object().scale().x) return one;
        return nullptr;
    }
    void bring(Ref<Alien> alien, const std::vector<Ref<Landing>>& landings) {
        auto landing = landingFor(alien, landings);
        EXPECT_EQ(landing->paint->colour, alien->colour);
        game.drag(alien, landing);
        EXPECT_EQ(alien->object().parent(), Ref<Object>(landing));
        EXPECT_EQ(alien->object().getBelow<Animator>()->state(), "happy");
        EXPECT_EQ(tootDoes(), "happy") << "the friend beside the landing place is glad";
    }
    void refuse(Ref<Alien> alien, Ref<Alien> other, const std::vector<Ref<Landing>>& landings) {
        game.drag(alien, landingFor(other, landings));
        EXPECT_FALSE(alien->isPlaced);
        EXPECT_EQ(tootDoes(), "no");
        EXPECT_FALSE(other->collider->isOn()) << "one alien moves at a time";
        game.waitFor([&] { return other->collider->isOn(); }, 2);
        EXPECT_LT(distance(alien->object().localPosition(), alien->startPlace), 0.1f);
    }
};

TEST_F(AlienSizes, PlaysToItsReward) {
    game.tap(Vec2{0, 3});  // an impatient child
    for (int round = 0; round < 3; round++) {
        waitForAliens();
        auto aliens = space.aliens;
        refuse(aliens[0], aliens[1], space.ufos);
        for (auto& alien : aliens) bring(alien, space.ufos);
        game.waitFor([&] { return mainCamera()->position().y == 24; }, 5);
        waitForAliens();
        EXPECT_EQ(space.hand->object().isActive(), round == 0);
        refuse(aliens[2], aliens[0], space.planets);
        for (auto& alien : aliens) bring(alien, space.planets);
        if (round < 2) game.waitFor([&] { return space.aliens[0] != aliens[0]; }, 5);
    }
    game.waitFor("MiniGame");
}

TEST_F(AlienSizes, AnAlienThatLosesItsFingerFloatsBack) {
    waitForAliens();
    auto alien = space.aliens[0];
    game.press(alien);
    game.moveTo(Vec2{1, 0});
    game::pause(true);
    game::pause(false);
    game.lift();
    bring(space.aliens[1], space.ufos);
    EXPECT_FALSE(alien->collider->isOn()) << "it is still on its way";
    game.waitFor([&] { return alien->collider->isOn(); }, 2);
    EXPECT_LT(distance(alien->position(), alien->startPlace), 0.1f);
    bring(alien, space.ufos);
}

TEST(AlienSizesAtRandom, AnyChildCanPlayIt) { childPlays("AlienSizes", 600); }

}  // namespace alien_sizes
