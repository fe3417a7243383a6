/*
 * Plays the creature scene by drags and taps. One test goes through all twelve creatures and the
 * farewell, another watches that the two helping hands are not shown together, and the last leaves
 * the playing to childPlays.
 */
#include "games/matching/fish_and_alien/fish_and_alien.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace fish_and_alien {

Ref<BubbleOrUfo> placeFor(Play& game, Habitat habitat) {
    for (auto& place : game.all<BubbleOrUfo>())
        if (place->habitat == habitat && !place->isFilled) return place;
    return nullptr;
}

TEST(FishAndAlien, PlaysToItsReward) {
    Play game("FishAndAlien");
    auto& sorting = *game.first<FishAndAlienGame>();
    for (int i = 0; i < 12; i++) {
        auto creature = sorting.arrivals.at(i);
        game.waitFor([&] { return creature->get<Collider>()->isOn(); });
        if (i == 0) {
            // canLeave is still false, so this tap must not count; tapCount is compared with 0
            // further down.
            game.tap(placeFor(game, creature->habitat));  // too early to send it off
            Vec2 home = creature->position();
            game.drag(creature, placeFor(game, creature->habitat == Habitat::water ? Habitat::space : Habitat::water));
            // The collider comes on again once the refused creature is back, and only then is its
            // place compared.
            game.waitFor([&] { return creature->get<Collider>()->isOn(); }, 3);
            EXPECT_NEAR(distance(creature->position(), home), 0, 1e-3);
        }
        auto place = placeFor(game, creature->habitat);
        game.drag(creature, place);
        EXPECT_TRUE(place->isFilled);
        EXPECT_TRUE(creature->object().parent() == place->objectPointer());
    }
    game.waitFor([&] { return sorting.canLeave; });
    EXPECT_EQ(sorting.tapCount, 0);
    auto places = game.all<BubbleOrUfo>();
    game.tap(places[0]);
    game.tap(places[0]);  // while it is on its way
    // Two taps on the first place and one on each of the next ten make twelve, so the last place
    // is never tapped.
    for (size_t i = 1; i < 11; i++) game.tap(places[i]);
    EXPECT_EQ(sorting.tapCount, 12) << "taps count, wherever they fall";
    game.waitFor("MiniGame");
}

TEST(FishAndAlien, HandsTakeTurns) {
    Play game("FishAndAlien");
    auto& sorting = *game.first<FishAndAlienGame>();
    // Eighty quarters are 20 seconds, enough for several turns of four seconds by each hand.
    for (int i = 0; i < 80; i++) {
        game.wait(0.25f);
        ASSERT_FALSE(sorting.hand->object().isShown() && sorting.fishHand->object().isShown())
            << "after " << i << " quarters of a second";
    }
}

TEST(FishAndAlien, AnyChildCanPlayIt) { childPlays("FishAndAlien", 600); }

}  // namespace fish_and_alien
