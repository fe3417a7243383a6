#include "colouring_studio/studio_fish/studio_fish.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace colouring_studio {

/// Swims to the next good biscuit.
TEST(StudioFish, WhoAimsComesHomeAsABigFish) {
    Play game("StudioFish");
    game.waitFor([] { return FishGameManager::instance && FishGameManager::instance->playerFish; });
    auto& play = *FishGameManager::instance;
    auto fish = play.playerFish;
    float start = fish->position().y, largest = 0;
    while (play.setTime < play.duration) {
        for (auto& biscuit : play.spawnedBiscuits) {
            Vec2 way = biscuit->position() - fish->position();
            if (way.x < 0 || way.x > 4 || biscuit->name != "Biscuits") continue;
            if (way.y * (fish->isTap ? 1 : -1) > 1) game.tap(Vec2{3, -4.3f});
            break;
        }
        game.wait(0.55f);
        largest = std::max(largest, fish->object().localScale().x);
    }
    EXPECT_GT(largest, 0.75f);
    EXPECT_NEAR(std::abs(fish->position().y - start), fish->isTap ? 3 : 2, 0.3f);
    game.waitFor([&] { return play.isPaused; }, 20);
    EXPECT_NEAR(fish->object().localScale().x, 0.35f, 0.01f);
}

TEST(StudioFish, BiscuitsChangeItsSizeWithinLimits) {
    Play game("StudioFish");
    game.waitFor([] { return FishGameManager::instance && FishGameManager::instance->playerFish; });
    auto& play = *FishGameManager::instance;
    auto feed = [&](int kind) {
        auto biscuit = copyAt(play.biscuits[kind], play.playerFish->position(), play.npcElements);
        biscuit->name = kind == 0 ? "Biscuits" : "Biscuits1";
        game.wait(0.6f);
        return play.playerFish->object().localScale().x;
    };
    EXPECT_NEAR(feed(1), 0.5f, 0.001f) << "it never gets smaller than it came";
    for (int i = 0; i < 8; i++) feed(0);
    EXPECT_NEAR(feed(0), 0.8f, 0.051f);
    EXPECT_LT(feed(1), 0.8f);
}

}  // namespace colouring_studio
