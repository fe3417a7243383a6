#include "games/search/starry_night/starry_night.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace starry_night {

/// The star of the constellation in view that waits for the finger.
Ref<Star> waitingStar(Play& game, int constellation) {
    auto& night = *game.first<StarryNightGame>();
    for (auto& star : night.constellations.at(constellation)->object().allBelow<Star>())
        if (star->get<Collider>()->isOn()) return star;
    return nullptr;
}

TEST(StarryNight, PlaysToItsReward) {
    Play game("StarryNight");
    auto& night = *game.first<StarryNightGame>();
    game.tap(Vec2{0, 0});  // an impatient child taps while the monkey arrives
    game.waitFor([&] { return night.hand->object().isActive(); }, 12);

    for (int constellation = 0; constellation < 5; constellation++) {
        auto sky = night.constellations[constellation];
        Vec2 place = night.places[constellation]->position();
        game.waitFor([&] { return distance(mainCamera()->position(), place) < 0.01f; }, 12);
        for (size_t tapped = 0; tapped < sky->stars.size(); tapped++) {
            game.waitFor([&] { return waitingStar(game, constellation) != nullptr; }, 2);
            auto star = waitingStar(game, constellation);
            EXPECT_EQ(star->number, static_cast<int>(tapped) + 1);
            game.tap(star);
            game.tap(star->position());  // once more, too late
            EXPECT_FALSE(waitingStar(game, constellation)) << "the next star comes when the rocket is there";
        }
        game.waitFor([&] { return night.moonLight->fill > (constellation + 0.99f) / 5; }, 8);
        EXPECT_LT(night.moonLight->fill, (constellation + 1.01f) / 5);
    }
    game.waitFor([&] { return night.constellations[4]->sleeper->object().localScale().x > 0.47f; }, 10);
    game.wait(1);
    for (int i = 0; i < 5; i++) EXPECT_LT(distance(night.constellations[i]->sleeper->position(), night.partyPlaces[i]), 0.01f);
    game.waitFor("MiniGame");
}

TEST(StarryNight, AHastyChildNeedsNoHintAndALockedSkyKeepsStill) {
    Play game("StarryNight");
    auto& night = *game.first<StarryNightGame>();
    game.waitFor([&] { return distance(mainCamera()->position(), night.places[0]->position()) < 1; }, 12);
    auto star = waitingStar(game, 0);
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        game.tap(star->position());
        EXPECT_FALSE(night.hasTapped);
    }
    Picture awake("night-star 1.35");
    game.waitFor([&] { return star->get<Sprite>()->picture != awake; }, 3);
    game.tap(star);
    EXPECT_TRUE(night.hasTapped);
    game.wait(3);
    EXPECT_FALSE(night.hand->object().isActive());
    EXPECT_NEAR(star->object().localScale().x, 0.5f, 0.001f) << "a tapped star no longer twinkles";
    EXPECT_TRUE(star->get<Sprite>()->picture == awake) << "tapped in a blink, it opens its eyes again";
}

TEST(StarryNight, OneFingerCanDrawFromStarToStar) {
    Play game("StarryNight");
    auto& night = *game.first<StarryNightGame>();
    game.waitFor([&] { return distance(mainCamera()->position(), night.places[0]->position()) < 0.01f; }, 12);
    auto sky = night.constellations[0];
    for (auto& star : sky->stars) {
        game.waitFor([&] { return star->object().isShown(); }, 2);
        star == sky->stars[0] ? game.press(star) : game.moveTo(star->position());
    }
    game.waitFor([&] { return sky->flown.back()->object().isShown(); }, 2);
}

TEST(StarryNight, AnyChildCanPlayIt) { childPlays("StarryNight", 600); }

}  // namespace starry_night
