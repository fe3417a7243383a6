/*
 * Starts each game with each of the four characters of its page and checks that this one is the
 * player, then lets random input play all five games.
 */
#include <gtest/gtest.h>

#include "colouring_studio/host/paint_store.h"
#include "colouring_studio/host/studio_game_manager.h"
#include "engine/play.h"

namespace colouring_studio {

/// Who was coloured last plays, whatever body it has.
TEST(StudioPlayers, EverybodyPlaysTheGameOfItsPage) {
    const std::vector<std::pair<std::string, std::vector<std::string>>> pages{
        {"StudioFeeding", {"Cat", "Bear", "Cow", "Frog"}}, {"StudioHopper", {"Strawberry", "Pear", "Pineapple", "Aubergine"}},
        {"StudioSpace", {"Bean", "Drop", "Toot", "Boom"}}, {"StudioFish", {"Fish", "Octopus", "Seahorse", "Turtle"}},
        {"StudioCar", {"Bug", "Van", "Racer", "Dino"}},
    };
    for (auto& [scene, names] : pages)
        for (auto& name : names) {
            Play game(scene, [&] {
                // Emptied first, so that the one scribbled on next is the only one with colours.
                PaintStore::instance().clear();
                scribbleOn(StudioCharacter::named(name));
            });
            game.waitFor([&] { return isOpen(scene) && findFirst<PlayerCharacter>(); });
            EXPECT_EQ(game.first<PlayerCharacter>()->model()->who()->characterName(), name);
            // Nothing is checked after this hold. It keeps the game running for three seconds with
            // this body.
            game.press(Vec2{3, -4.3f});
            game.wait(2);
            game.lift();
            game.wait(1);
        }
}

TEST(StudioGamesAtRandom, AnyChildCanPlayThem) {
    uint64_t seed = 1;
    // The seeds 1 to 5 are fixed, one for each game, so a failing run can be repeated.
    for (auto scene : {"StudioFeeding", "StudioHopper", "StudioSpace", "StudioFish", "StudioCar"}) childPlays(scene, 100, seed++);
}

}  // namespace colouring_studio
