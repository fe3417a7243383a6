#include "petcare/pet_room.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "core/next_game/game_list.h"
#include "engine/play.h"
#include "petcare/next_scene_thought_bubble.h"

namespace {

/// Does what the hand of a room would show.
void follow(Play& game) {
    auto [thing, goal] = findFirst<HelpingHand>()->next();
    if (goal)
        game.drag(thing, goal);
    else if (thing)
        game.tap(thing);
    game.wait(0.7f);
}

}  // namespace

TEST(PetRooms, WhoFollowsTheHandEarnsASmileyAndGoesOnByThePetsThought) {
    auto pets = categoryNamed("Pets");
    ASSERT_TRUE(pets);
    for (auto& name : pets->allGames) {
        SCOPED_TRACE(name);
        Play game(name);
        game.wait(6);
        auto room = game.first<PetRoom>();
        if (!room) continue;  // a world or a small game
        int smileys = GameManager::instance->gameData.TotalSmiley;
        for (int moves = 0; moves < 150 && !room->thought; moves++) follow(game);
        ASSERT_TRUE(room->thought);
        EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys + 1);
        game.waitFor([&] { return !room->coinPage->isShown(); }, 12);
        game.wait(0.5f);
        std::string next = room->thought->get<NextSceneThoughtBubble>()->sceneName;
        game.tap(room->thought);
        game.wait(1);
        game.tap(findObject("Onwards"));
        game.waitFor(next);
    }
}
