#include "colouring_studio/studio_fish/studio_fish.h"

#include <gtest/gtest.h>

#include "colouring_studio/host/game_scene_manager.h"
#include "engine/play.h"

namespace colouring_studio {

struct Sea : Play {
    Sea() : Play("StudioFish") {
        waitFor([] { return FishGame::instance && FishGame::instance->playerFish; });
    }
};

/// Swims to the next good biscuit.
TEST(StudioFish, WhoAimsComesHomeAsABigFish) {
    Sea game;
    auto& play = *FishGame::instance;
    auto fish = play.playerFish;
    float largest = 0;
    while (play.timePlayed < play.duration) {
        for (auto& biscuit : play.spawnedBiscuits) {
            Vec2 way = biscuit->position() - fish->position();
            if (way.x < 0 || way.x > 4 || biscuit->name != "Biscuits") continue;
            if (way.y * (fish->isBelow ? 1 : -1) > 1) game.tap(Vec2{3, -4.3f});
            break;
        }
        game.wait(0.55f);
        largest = std::max(largest, fish->object().localScale().x);
    }
    EXPECT_GT(largest, 0.7f);
    game.waitFor([&] { return play.isPaused; }, 20);
    EXPECT_NEAR(fish->object().localScale().x, 0.35f, 0.01f);
}

TEST(StudioFish, TapsSendItFromLaneToLane) {
    Sea game;
    game.wait(0.5f);
    auto fish = FishGame::instance->playerFish;
    float start = fish->position().y;
    auto tapTwice = [&](float between) {
        game.tap(Vec2{3, -4.3f});
        game.wait(between);
        game.tap(Vec2{3, -4.3f});
        game.wait(0.7f);
        return fish->position().y - start;
    };
    EXPECT_NEAR(tapTwice(0.1f), -3, 0.01f) << "the second tap is a part of the same move";
    EXPECT_NEAR(tapTwice(0.7f), -3, 0.01f) << "up and down again";
}

TEST(StudioFish, BiscuitsChangeItsSizeWithinLimits) {
    Sea game;
    auto& play = *FishGame::instance;
    auto feed = [&](int kind) {
        auto biscuit = copyAt(play.biscuits[kind], play.playerFish->position(), play.passing);
        biscuit->name = kind == 0 ? "Biscuits" : "Biscuits1";
        game.wait(0.6f);
        return play.playerFish->object().localScale().x;
    };
    EXPECT_NEAR(feed(1), 0.5f, 0.001f) << "it never gets smaller than it came";
    for (int i = 0; i < 8; i++) feed(0);
    EXPECT_NEAR(feed(0), 0.8f, 0.051f);
    EXPECT_LT(feed(1), 0.8f);
}

TEST(StudioFish, WaitsWhileSomebodyIsColoured) {
    Sea game;
    auto& play = *FishGame::instance;
    Ref<QuickDrawItem> visitor;
    game.waitFor([&] {
        for (auto& one : game.all<QuickDrawItem>())
            if (std::abs(one->position().x) < 4) visitor = one;
        return bool(visitor);
    });
    game.tap(visitor);
    game.waitFor([] { return isOpen("DrawingScene"); }, 5);
    float time = play.timePlayed, place = visitor->position().x;
    game.wait(3);
    EXPECT_EQ(play.timePlayed, time);

    StudioEvents::onGameModeChangeRequested(GameMode::menu);  // back, before it is done
    game.waitFor([&] { return !play.isPaused; }, 5);
    game.wait(0.5f);
    EXPECT_NEAR(visitor->position().x, place, 0.1f) << "a moment to look";
    game.wait(1.5f);
    EXPECT_LT(visitor->position().x, place - 0.5f);
    EXPECT_TRUE(visitor->drawIcon->isShown());
    EXPECT_GT(visitor->object().getBelow<CharacterModel>()->object().scale().y, 0.3f) << "it is back";

    game.tap(visitor);
    game.waitFor([] { return activeScene() == "DrawingScene" && !GameSceneManager::instance->isChanging(); }, 5);
    scribbleOn(visitor->characterToDraw());
    StudioEvents::onQuickDrawCompleted(visitor->characterToDraw());
    StudioEvents::onGameModeChangeRequested(GameMode::menu);
    game.waitFor([&] { return !play.isPaused; }, 5);
    game.wait(1);
    EXPECT_FALSE(visitor->drawIcon->isShown()) << "once is enough";
    game.tap(visitor);
    game.wait(1);
    EXPECT_FALSE(play.isPaused);
}

}  // namespace colouring_studio
