#include "petcare/menu/menu.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "petcare/games_manager.h"
#include "petcare/next_scene_thought_bubble.h"
#include "petcare/pet_room.h"

namespace menu {

struct House : Play {
    House() : Play("Menu") { wait(0.5f); }
    Ref<RoomDoor> door(const std::string& scene) const {
        for (auto& one : all<RoomDoor>())
            if (one->sceneName == scene) return one;
        return nullptr;
    }
};

TEST(PetsHouse, TheChosenPetGoesIntoTheRooms) {
    House game;
    game.tap(MenuManager::instance->allBaby.at(3));
    EXPECT_EQ(GameManager::instance->petCareCharacterId, 3);
    game.wait(0.5f);
    game.tap(game.door("Kitchen"));
    game.tap(game.door("Bathroom"));
    game.waitFor("Kitchen", 10);
    game.wait(2);
    EXPECT_EQ(activeScene(), "Kitchen") << "the second door was too late";
    EXPECT_EQ(findFirst<PetRoom>()->baby->get<Figure>()->figureName(), "cub");

    NextSceneThoughtBubble::onDreamBubbleClick("Bedroom");
    game.wait(0.6f);
    game.tap(findObject("Onwards"));
    game.waitFor("Bedroom", 10);
}

TEST(PetsHouse, ARoomThatDoesNotExistStaysClosed) {
    House game;
    auto closed = game.door("MudRoom");
    if (closed->isOpen()) GTEST_SKIP() << "all rooms are built";
    EXPECT_TRUE(closed->shutter->isShown());
    game.tap(closed);
    game.wait(4);
    EXPECT_EQ(activeScene(), "Menu");
}

TEST(PetsHouse, GivesSmileysOnceAndKeepsWhatTheChildHas) {
    House game;
    auto& data = GameManager::instance->gameData;
    EXPECT_EQ(data.TotalSmiley, 10) << "more than the first five";
    EXPECT_EQ(std::ranges::count(data.tShirtIsLocked, true), 5);
    EXPECT_EQ(data.hatIsLocked.size(), 16u);
    EXPECT_TRUE(data.shoeIsLocked.at(12) && !data.shoeIsLocked.at(11));
    data.TotalSmiley = 9;
    openScene("Kitchen");
    game.wait(0.5f);
    EXPECT_EQ(data.TotalSmiley, 9);
    EXPECT_EQ(findAll<GamesManager>().size(), 1u);
}

TEST(PetsHouse, AnyChildCanPlayIt) { childPlays("Menu", 600); }

}  // namespace menu
