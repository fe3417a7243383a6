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
        game.waitFor([&] { return space.canMove && !space.aliens.empty() && space.aliens[0]->collider->isOn(); }, 12);
    }
    std::string tootDoes() const { return game.first<Onlooker>()->get<Animator>()->state(); }
    /// The child sees that an alien fits by its size and colour.
    template <class Kind>
    Ref<Kind> landingFor(Ref<Alien> alien) {
        for (auto& one : game.all<Kind>())
            if (one->object().scale().x == alien->object().scale().x) return one;
        return nullptr;
    }
    template <class Kind>
    void bring(Ref<Alien> alien) {
        auto landing = landingFor<Kind>(alien);
        EXPECT_EQ(landing->paint->colour, alien->colour);
        game.drag(alien, landing);
        EXPECT_EQ(alien->object().parent(), Ref<Object>(landing));
        EXPECT_EQ(alien->object().getBelow<Animator>()->state(), "happy");
        EXPECT_EQ(tootDoes(), "happy") << "the friend beside the landing place is glad";
    }
    template <class Kind>
    void refuse(Ref<Alien> alien, Ref<Alien> other) {
        game.drag(alien, landingFor<Kind>(other));
        EXPECT_FALSE(alien->isPlaced);
        EXPECT_EQ(tootDoes(), "no");
        EXPECT_FALSE(other->collider->isOn()) << "one alien moves at a time";
        game.waitFor([&] { return other->collider->isOn(); }, 2);
        EXPECT_LT(distance(alien->position(), alien->startPlace), 0.1f);
    }
};

TEST_F(AlienSizes, PlaysToItsReward) {
    game.tap(Vec2{0, 3});  // an impatient child
    for (int round = 0; round < 3; round++) {
        waitForAliens();
        auto aliens = space.aliens;
        refuse<Ufo>(aliens[0], aliens[1]);
        for (auto& alien : aliens) bring<Ufo>(alien);
        EXPECT_FALSE(space.canMove);

        game.waitFor([&] { return mainCamera()->position().y == 24; }, 5);
        waitForAliens();
        EXPECT_EQ(space.hand->object().isActive(), round == 0);
        refuse<Planet>(aliens[2], aliens[0]);
        for (auto& alien : aliens) bring<Planet>(alien);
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
    game.waitFor([&] { return alien->collider->isOn(); }, 2);
    EXPECT_LT(distance(alien->position(), alien->startPlace), 0.1f);
    game.lift();
    for (auto& one : space.aliens) bring<Ufo>(one);
}

TEST(AlienSizesAtRandom, AnyChildCanPlayIt) { childPlays("AlienSizes", 600); }

}  // namespace alien_sizes
