#include "colouring_studio/studio_hopper/studio_hopper.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace colouring_studio {

TEST(StudioHopper, HopsToTheTipOfTheCake) {
    Play game("StudioHopper");
    game.waitFor([] { return FoodHopperPlay::instance && FoodHopperPlay::instance->player; });
    auto& play = *FoodHopperPlay::instance;
    game.wait(1);
    int taps = 0;
    while (!play.isEnd) {
        Vec2 view = play.camera->position();
        game.tap(view + Vec2{0, 3.2f});
        taps++;
        if (taps == 1) {
            game.tap(view + Vec2{0, 3.2f});  // in the air
            game.wait(0.6f);
            EXPECT_EQ(play.index, 2) << "one hop at a time";
        }
        game.wait(0.7f);
    }
    EXPECT_EQ(taps, 15);
    StudioEvents::onResumeGameplayRequested();  // a fruit was tapped during the last hop, and coloured
    EXPECT_TRUE(std::ranges::none_of(game.all<QuickDrawItem>(), [](auto& fruit) { return fruit->drawIcon->isShown(); }))
        << "another one would take the trophy away";
    game.waitFor([&] { return play.isPaused; }, 5);
    EXPECT_NEAR(play.fillBar->fill, 1, 0.01f);
    EXPECT_EQ(play.player->position(), play.tip->position());

    Vec2 wayOut = mainCamera()->toScreen(findObject("ExitButton")->position());
    for (int more = 0; more < 9; more++) {
        input::fingerDown(0, wayOut);
        game.wait(0.1f);
        input::fingerUp(0);
        game.wait(0.2f);
    }
    EXPECT_EQ(activeScene(), "StudioHopper") << "who goes on tapping sees the trophy";
    input::fingerDown(1, {12, screenHeight / 2});  // a thumb that holds the device
    game.wait(0.5f);
    game.tap(findObject("ExitButton"));
    game.waitFor("MainMenu", 5);
}

}  // namespace colouring_studio
