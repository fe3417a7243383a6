#include "colouring_studio/studio_space/studio_space.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace colouring_studio {

TEST(StudioSpace, CatchesStarsAndLandsAmongFriends) {
    Play game("StudioSpace");
    game.waitFor([] { return SpaceRunGame::instance && SpaceRunGame::instance->playerRocket; });
    auto& play = *SpaceRunGame::instance;
    auto rocket = play.playerRocket;
    int caught = 0;
    rocket->onStarCollected.listen(rocket.get(), [&](Ref<Object>) { caught++; });
    while (play.timePlayed < play.duration) {
        for (auto& star : play.stars) {
            Vec2 way = star->position() - rocket->position();
            if (way.x < 0 || way.x > 4) continue;
            if (way.y * (rocket->isBelow ? 1 : -1) > 1) game.tap(Vec2{4, -4.3f});
            break;
        }
        game.wait(0.55f);
    }
    EXPECT_GT(caught, 8);
    game.waitFor([&] { return play.isPaused; }, 8);
    EXPECT_NEAR(distance(rocket->position(), play.station->position() + Vec2{0, 3}), 0, 0.1f);
    EXPECT_TRUE(play.stars.empty() || play.stars.size() < 5) << "who is past the view is gone";
}

}  // namespace colouring_studio
