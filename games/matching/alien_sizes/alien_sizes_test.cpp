#include "games/matching/alien_sizes/alien_sizes.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "core/game_frame/last_touches.h"
#include "engine/animator.h"
#include "engine/play.h"

namespace alien_sizes {

struct AlienSizes : testing::Test {
    Play game{"AlienSizes"};
    SceneManagerAlienSizeSorting& space = *game.first<SceneManagerAlienSizeSorting>();

    void waitForAliens() {
        game.waitFor([&] { return space.canMove && !space.aliens.empty() && space.aliens[0]->collider->isOn(); }, 12);
    }
    /// All have come small, and each tap makes one larger.
    template <class Kind>
    void blowUp(const std::vector<Ref<Kind>>& things) {
        for (size_t i = 0; i < things.size(); i++)
            for (int taps = 0;
                 space.aliens[i]->size != (space.aliens[i]->isAboard ? space.planets[i]->room : space.ufos[i]->room); taps++) {
                ASSERT_LT(taps, 3);
                if (i == 0) {
                    EXPECT_FALSE(space.help->next().goal) << "the hand asks for a tap";
                }
                game.tap(things[i]);
                game.wait(0.5f);
            }
    }
    std::string tootDoes() const { return game.first<Onlooker>()->get<Animator>()->state(); }
    /// The child sees that an alien fits by its size.
    template <class Kind>
    Ref<Kind> landingFor(Ref<Alien> alien) {
        for (auto& one : game.all<Kind>())
            if (one->object().scale().x == alien->object().scale().x) return one;
        return nullptr;
    }
    template <class Kind>
    void bring(Ref<Alien> alien) {
        auto landing = landingFor<Kind>(alien);
        EXPECT_EQ(landing->paint->colour, space.allAlienColour[space.roundCount == 0 ? alien->id : 2 + space.roundCount]);
        game.drag(alien, landing);
        EXPECT_EQ(alien->object().parent(), Ref<Object>(landing));
        EXPECT_EQ(tootDoes(), "happy") << "the friend beside the landing place is glad";
    }
    template <class Kind>
    void refuse(Ref<Alien> alien, Ref<Alien> other) {
        game.drag(alien, landingFor<Kind>(other));
        EXPECT_FALSE(alien->isMatch);
        EXPECT_EQ(tootDoes(), "no");
        EXPECT_FALSE(other->collider->isOn()) << "one alien moves at a time";
        game.waitFor([&] { return other->collider->isOn(); }, 2);
        EXPECT_LT(distance(alien->carrier()->position(), alien->startPos), 0.1f);
    }
};

TEST_F(AlienSizes, PlaysToItsReward) {
    game.tap(Vec2{0, 3});  // an impatient child
    for (int round = 0; round < 3; round++) {
        waitForAliens();
        auto aliens = space.aliens;
        if (round == 2) blowUp(space.aliens);
        refuse<Ufo>(aliens[0], aliens[1]);
        for (auto& alien : aliens) bring<Ufo>(alien);
        EXPECT_FALSE(space.canMove);

        game.waitFor([&] { return space.cam->position().y == 24; }, 5);
        steerToAll(game);
        waitForAliens();
        EXPECT_EQ(space.hand->object().isActive(), round == 0);
        if (round == 2) blowUp(space.planets);
        refuse<Planet>(aliens[2], aliens[0]);
        for (auto& alien : aliens) bring<Planet>(alien);
        if (round < 2) game.waitFor([&] { return space.aliens[0] != aliens[0]; }, 5);
    }
    game.waitFor([&] { return space.homeShip->isWorking() && space.homeShip->get<Collider>()->isOn(); }, 6);
    EXPECT_EQ(space.homeShip->object().allBelow<Alien>().size(), 9u) << "all sit in it";
    game.drag(space.homeShip, space.landingPlace);
    touchAll(game);
    game.wait(0.8f);
    auto all = game.all<Alien>();
    auto isOn = [](auto& upper, auto& lower) {
        return std::abs(upper->position().x - lower->position().x) < 0.1f && upper->position().y > lower->position().y;
    };
    for (auto& upper : all)
        for (auto& lower : all)
            if (isOn(upper, lower)) {
                EXPECT_LT(upper->object().scale().y, lower->object().scale().y);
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
    EXPECT_LT(distance(alien->position(), alien->startPos), 0.1f);
    game.lift();
    for (auto& one : space.aliens) bring<Ufo>(one);
}

TEST(AlienSizesAtRandom, AnyChildCanPlayIt) { childPlays("AlienSizes", 600); }

}  // namespace alien_sizes
