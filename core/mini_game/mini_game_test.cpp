#include "core/mini_game/mini_game.h"

#include <gtest/gtest.h>

#include "core/button/button.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/mini_game/pop/balloon.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace {

/// A child that has just finished the given game of a category.
struct Reward : Play {
    explicit Reward(std::vector<std::string> games = {"ShapeClock"}, int played = 0, uint64_t luck = 1)
        : Play("MiniGame", [&] { seedRandom(luck); }) {
        GameManager::instance->allSceneNames = std::move(games);
        GameManager::instance->currentSceneIndex = played;
        GameManager::instance->selectedSubmenuName = "Submenu/Shapes";
    }

    std::string popGame() const {
        for (auto& game : SceneManagerMiniGames::instance->allMiniGames)
            if (game->isShown()) return game->name;
        return "";
    }
    bool isOver() const { return SceneManagerMiniGames::instance->gameOverPanel->isShown(); }

    /// Taps whatever asks for it, and every balloon within reach.
    void popAll() {
        constexpr Rect reach{{-6, -4}, {6, 4.4f}};
        waitFor([&] { return std::ranges::any_of(all<TapInvitation>(), canTap); });
        for (int tries = 0; !isOver() && tries < 300; tries++) {
            auto balloons = all<Balloon>();
            auto balloon = std::ranges::find_if(balloons, [&](auto& one) { return reach.holds(one->position()); });
            auto things = all<TapInvitation>();
            auto thing = std::ranges::find_if(things, canTap);
            if (balloon != balloons.end())
                tap((*balloon)->position());
            else if (thing != things.end() && balloons.empty())
                tap(*thing);
            wait(0.1f);
        }
        ASSERT_TRUE(isOver());
    }
    static bool canTap(const Ref<TapInvitation>& thing) {
        auto collider = thing->get<Collider>();
        return collider->isWorking() && std::abs(collider->bounds().middle().x) < 5;
    }
};

}  // namespace

TEST(MiniGame, EveryPopGameLeadsToThePanel) {
    std::set<std::string> played;
    for (uint64_t luck = 1; played.size() < 5 && luck < 40; luck++) {
        Reward game({"ShapeClock"}, 0, luck);
        if (!played.insert(game.popGame()).second) continue;
        SCOPED_TRACE(game.popGame());
        game.popAll();
        EXPECT_GE(GameManager::instance->baloonCount, 15);
    }
    EXPECT_EQ(played, (std::set<std::string>{"Apple", "Banana", "Carrot", "Pineapple", "Turkey"}));
}
