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
    static constexpr Rect reach{{-6, -4}, {6, 4.4f}};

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

    /// Taps whatever asks for it, and every balloon within reach; returns how many have popped.
    int popAll() {
        int popped = 0;
        Balloon::onPop.listen(SceneManagerMiniGames::instance.get(), [&](Vec2) { popped++; });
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
        EXPECT_TRUE(isOver());
        return popped;
    }
    static bool canTap(const Ref<TapInvitation>& thing) {
        auto collider = thing->get<Collider>();
        return collider->isWorking() && reach.holds(collider->bounds().middle());
    }
};

}  // namespace

TEST(MiniGame, EveryPopGameLeadsToThePanel) {
    std::set<std::string> played;
    for (uint64_t luck = 1; played.size() < 5 && luck < 40; luck++) {
        Reward game({"ShapeClock"}, 0, luck);
        if (!played.insert(game.popGame()).second) continue;
        SCOPED_TRACE(game.popGame());
        EXPECT_GE(game.popAll(), 12) << "of 15; a few may get away";
    }
    EXPECT_EQ(played, (std::set<std::string>{"Apple", "Banana", "Carrot", "Pineapple", "Turkey"}));
}
TEST(MiniGame, AnyChildCanPlayIt) { childPlays("MiniGame", 600); }
