#include "games/search/starry_night/starry_night.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace starry_night {

using Star = StarryNightTapOnStar;

/// The star of the constellation in view that waits for the finger.
Ref<Star> waitingStar(Play& game, int constellation) {
    auto& night = *game.first<StarryNightGame>();
    for (auto& star : night.items.at(constellation)->allBelow<Star>())
        if (star->get<Collider>()->isOn()) return star;
    return nullptr;
}

TEST(StarryNight, PlaysToItsReward) {
    Play game("StarryNight");
    auto& night = *game.first<StarryNightGame>();
    game.tap(Vec2{0, 0});  // an impatient child taps while the monkey arrives
    game.waitFor([&] { return night.hand->object().isActive(); }, 12);

    for (int constellation = 0; constellation < 5; constellation++) {
        auto sky = night.items[constellation]->get<Constellation>();
        Vec2 place = night.objectPlaces[constellation]->position();
        game.waitFor([&] { return distance(mainCamera()->position(), place) < 0.01f; }, 12);
        for (size_t tapped = 0; tapped < sky->allStar.size(); tapped++) {
            game.waitFor([&] { return waitingStar(game, constellation) != nullptr; }, 2);
            auto star = waitingStar(game, constellation);
            EXPECT_EQ(star->starId, static_cast<int>(tapped) + 1);
            game.tap(star);
            game.tap(star->position());  // once more, too late
            EXPECT_FALSE(waitingStar(game, constellation)) << "the next star comes when the rocket is there";
        }
        game.waitFor([&] { return night.fillImage->fill > (constellation + 0.99f) / 5; }, 8);
        EXPECT_LT(night.fillImage->fill, (constellation + 1.01f) / 5);
    }
    game.waitFor([&] { return night.shapeItems.at(4)->localScale().x > 0.47f; }, 10);
    EXPECT_EQ(night.shapeItems.size(), 5u);
    game.waitFor("MiniGame");
}

TEST(StarryNight, AHastyChildNeedsNoHintAndALockedSkyKeepsStill) {
    Play game("StarryNight");
    auto& night = *game.first<StarryNightGame>();
    game.waitFor([&] { return distance(mainCamera()->position(), night.objectPlaces[0]->position()) < 1; }, 12);
    auto star = waitingStar(game, 0);
    GameManager::instance->worldLock = true;
    game.tap(star->position());
    EXPECT_FALSE(night.isStarTapped);
    GameManager::instance->worldLock = false;
    game.tap(star);
    EXPECT_TRUE(night.isStarTapped);
    game.wait(3);
    EXPECT_FALSE(night.hand->object().isActive());
    EXPECT_NEAR(star->object().localScale().x, 0.5f, 0.001f) << "a tapped star no longer twinkles";
}

TEST(StarryNight, AnyChildCanPlayIt) { childPlays("StarryNight", 600); }

}  // namespace starry_night
