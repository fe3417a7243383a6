#include "core/mini_game/closing_scene.h"

#include <gtest/gtest.h>

#include "core/button/button.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/mini_game/pop/balloon.h"
#include "core/mini_game/pop/pop_game.h"
#include "core/packs/game_packs.h"
#include "core/test_app.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/test_server.h"

namespace {

/// A child that has just finished the given game of a category.
struct Reward : Play {
    static constexpr Rect reach{{-6, -4}, {6, 4.4f}};

    explicit Reward(std::vector<std::string> games, int played = 0, const std::function<void()>& before = {})
        : Play("MiniGame", before) {
        GameManager::instance->categoryGames = std::move(games);
        GameManager::instance->currentSceneIndex = played;
        GameManager::instance->selectedSubmenuName = "Submenu/Shapes";
    }

    std::string popGame() const {
        for (auto& game : ClosingScene::instance->miniGames)
            if (game->isShown()) return game->name;
        return "";
    }
    bool isOver() const { return ClosingScene::instance->gameOverPanel->isShown(); }

    /// Taps whatever asks for it, and every balloon within reach; returns how many have popped.
    int popAll() {
        int popped = 0;
        Balloon::onPop.listen(ClosingScene::instance.get(), [&](Vec2) { popped++; });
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
    /// As if all balloons were gone.
    void finish() {
        CountsAsPopped::onAllGone();
        waitFor([&] { return isOver(); }, 2);
        wait(1.5f);  // then there are buttons
    }
    static bool canTap(const Ref<TapInvitation>& thing) {
        auto collider = thing->get<Collider>();
        return collider->isWorking() && reach.holds(collider->bounds().middle());
    }
};

/// With a content server that has nothing.
void withoutRewards() { settings.set("CONTENTSERVER", "http://127.0.0.1:9"); }

}  // namespace

TEST(MiniGame, EveryPopGameLeadsToThePanel) {
    std::set<std::string> played;
    for (uint64_t luck = 1; played.size() < 5 && luck < 40; luck++) {
        Reward game({"ShapeClock"}, 0, [&] { seedRandom(luck); });
        if (!played.insert(game.popGame()).second) continue;
        SCOPED_TRACE(game.popGame());
        EXPECT_GE(game.popAll(), 12) << "of 15; a few may get away";
    }
    EXPECT_EQ(played, (std::set<std::string>{"Apple", "Banana", "Carrot", "Pineapple", "Turkey"}));
}
TEST(MiniGame, TheFifteenthBalloonCompletesItOnce) {
    TestApp app;
    CountsAsPopped::gone = 0;
    int completed = 0;
    CountsAsPopped::onAllGone.listen(GameManager::instance.get(), [&] { completed++; });
    auto pop = [](int count) {
        for (int i = 0; i < count; i++) {
            auto balloon = createObject("Balloon");
            balloon->add<CountsAsPopped>();
            balloon->destroy();
        }
        TestApp::wait(0.1f);
    };
    pop(14);
    EXPECT_EQ(completed, 0);
    pop(2);
    EXPECT_EQ(completed, 1);
}

TEST(MiniGame, ReplayAndNextGoOnInTheCategory) {
    struct Case {
        std::vector<std::string> games;
        int played;
        const char* replay;
        const char* next;
    };
    for (auto& one : {Case{{"ShapeClock", "newsubmenuandroid"}, 0, "ShapeClock", "newsubmenuandroid"},
                      Case{{"newsubmenuandroid", "ShapeClock"}, 1, "ShapeClock", "newsubmenuandroid"},
                      Case{{"ShapeClock"}, 0, "ShapeClock", "ShapeClock"}})
        for (bool isNext : {false, true}) {
            Reward game(one.games, one.played, withoutRewards);
            game.finish();
            game.tap(findObject(isNext ? "Next" : "Replay"));
            game.waitFor(isNext ? one.next : one.replay, 3);
        }
}

TEST(MiniGame, TheFirstOfTwoFingersChooses) {
    Reward game({"ShapeClock", "TruckSizes"}, 0, withoutRewards);
    game.finish();
    game.tap(findObject("Next"));
    game.tap(findObject("Replay"));
    game.waitFor("TruckSizes", 3);
    game.wait(1);
    EXPECT_EQ(activeScene(), "TruckSizes");
}

TEST(MiniGame, WithoutRewardPacksThePanelComesAfterASecond) {
    Reward game({"ShapeClock"}, 0, withoutRewards);
    CountsAsPopped::onAllGone();
    game.wait(0.9f);
    EXPECT_FALSE(game.isOver());
    game.wait(0.2f);
    EXPECT_TRUE(game.isOver());
    EXPECT_EQ(GameManager::instance->gameData.rewardCollectCount, 0);
    auto icons = ClosingScene::instance->gameOverPanel->children();
    EXPECT_EQ(icons.at(icons.size() - 2)->localPosition(), (Vec2{-220, 40}));
    EXPECT_EQ(icons.back()->localPosition(), (Vec2{220, 40}));
}

TEST(MiniGame, BalloonsThatComeLateLeaveTheWayHome) {
    Reward game({"ShapeClock"}, 0, withoutRewards);
    CountsAsPopped::gone = CountsAsPopped::all;
    game.finish();
    PopGame::onRelease();
    EXPECT_TRUE(ClosingScene::instance->backButton.at(0)->isShown());
}

TEST(MiniGame, AFingerThatStillHammersSeesThePanelFirst) {
    Reward game({"ShapeClock"}, 0, withoutRewards);
    CountsAsPopped::onAllGone();
    for (float time = 0; time < 1.9f; time += 0.1f) {
        game.tap(Vec2{2.2f, -1});
        game.wait(0.033f);
    }
    EXPECT_TRUE(game.isOver());
    game.waitFor([] { return bool(findObject("Next")); }, 0.5f);
    game.tap(findObject("Next"));
    game.waitFor("ShapeClock", 3);
}

TEST(MiniGame, NextFetchesAGameThatIsMissing) {
    TestFolder folder;
    TestServer server(folder / "server");
    writeFile(folder / "scene", "<scene/>");
    writeFile(folder / "icon",
              R"(<template name="Far"><object from="core/packs/cover"><PackCover pack="cars"/></object></template>)");
    writePack(folder / "icons", {"icons", 1}, {{"scenes/Submenu/Shapes/Far.template.xml", folder / "icon"}});
    {
        Reward game({"ShapeClock", "Far"}, 0, [&] { settings.set("CONTENTSERVER", server / ""); });
        addContent(std::make_shared<Pack>(folder / "icons"));
        auto& packs = *GamePacks::instance;
        writePack(folder / "server" / (GamePacks::folder + 1) / "cars", packs.bundlePaths[packs.getBundleIndex("cars")],
                  {{"scenes/games/far/Far.xml", folder / "scene"}});
        game.finish();
        game.tap(findObject("Next"));
        waitForWeb([&] {
            game.wait(0.1f);
            return !GamePacks::instance->downloadProgressPopUp;
        });
        EXPECT_FALSE(findObject("ProgressPopup")) << "nothing of it stays";
        game.tap(findObject("Next"));
        game.waitFor("Far", 3);
    }
    setContentFolder({});
}

TEST(MiniGame, AnyChildCanPlayIt) { childPlays("MiniGame", 600); }
