#include "petcare/balloon_pop/balloon_pop.h"

#include <gtest/gtest.h>

#include "core/back/back_key.h"
#include "engine/play.h"
#include "petcare/pet_house.h"

namespace balloon_pop {

struct Party : Play {
    BalloonPopGame& now = *BalloonPopGame::instance;
    Party() : Play("BalloonPop") { wait(0.2f); }
};

TEST(BalloonPop, PlaysOnWhileFingersPopAndEndsWhenTheyRest) {
    Party game;
    game.wait(6);
    game.press(Vec2{-6, 1.5f});
    for (float x = -6; x <= 0; x += 0.4f) game.moveTo(Vec2{x, 1.5f});
    EXPECT_GT(Balloon::popped, 0) << "a finger that slides pops all on its way";
    game.wait(1.1f);
    int reached = Balloon::popped;
    game.wait(5);
    EXPECT_EQ(Balloon::popped, reached) << "when it rests, balloons drift on under it";
    game.lift();
    game.wait(2);
    EXPECT_FALSE(game.now.completePanel->isShown());
    game.waitFor([&] { return game.now.completePanel->isShown(); }, 5);
    int popped = Balloon::popped;
    game.press(Vec2{-6, 0});
    for (float x = -6; x <= 6; x += 0.4f) game.moveTo(Vec2{x, 0});
    game.lift();
    EXPECT_EQ(Balloon::popped, popped) << "fingers are for the last page then";
}

TEST(BalloonPop, LeadsBackToTheToyRoomThatOpenedIt) {
    for (bool isFromToyRoom : {true, false}) {
        Party game;
        PetHouse::instance->isFromToyRoom = isFromToyRoom;
        openScene("BalloonPop");
        game.wait(0.1f);
        std::string home = isFromToyRoom ? "Toyroom" : "Menu";
        EXPECT_EQ(findFirst<GameBackKey>()->previousSceneName, home) << "for the device's own key";
        BalloonPopGame::instance->returnHome();
        game.waitFor(home);
    }
}

TEST(BalloonPop, AnyChildCanPlayIt) { childPlays("BalloonPop", 120); }

}  // namespace balloon_pop
