#include "core/game_frame/mini_game_manager.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

TEST(MiniGameManager, LetsJoyLastBeforeTheCircleCloses) {
    Play game("AppleBaskets");
    auto manager = game.first<MiniGameManager>();
    manager->gameOver();
    game.wait(0.1f);
    Vec2 open = manager->endCircle->localScale();
    game.wait(1.8f);
    EXPECT_EQ(manager->endCircle->localScale(), open);
    game.waitFor("MiniGame", 2.5f);
}

TEST(MiniGameManager, FindsItsGameAmongThoseOfTheCategory) {
    struct Case {
        std::vector<std::string> names;
        int place;
    };
    Play game("AppleBaskets");
    auto& manager = *GameManager::instance;
    for (auto& one : {Case{{"ShapeClock", "AppleBaskets", "TruckSizes"}, 1},
                      Case{{"AppleBaskets", "ShapeClock", "AppleBaskets"}, 2}, Case{{"ShapeClock", "TruckSizes"}, 0}}) {
        manager.categoryGames = one.names;
        openScene("AppleBaskets");
        game.wait(0.1f);
        EXPECT_EQ(manager.currentSceneIndex, one.place);
        EXPECT_EQ(manager.categoryGames.at(one.place), "AppleBaskets") << "to be played again";
    }
}
