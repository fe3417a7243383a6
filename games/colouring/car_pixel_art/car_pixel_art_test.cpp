/*
 * Plays the game through taps and waits, and checks its public state between them. repair() does
 * the child's part of one round and is used once for each picture. The other tests look at touches
 * that come too early and at a stored level that does not exist.
 */
#include "games/colouring/car_pixel_art/car_pixel_art.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/settings.h"

namespace car_pixel_art {

/// Gives every fallen block its colour back, as the hints on them show.
void repair(Play& play, CarPixelArtGame& game) {
    // Touches before this only make the blocks wobble.
    play.waitFor([&] { return !game.isResting; }, 30);
    for (size_t colour = 0; colour < game.colourList.size(); colour++) {
        bool isTaken = false;
        for (int i = 0; i < game.blockCount; i++) {
            if (!(game.wanted[static_cast<size_t>(i)] == game.colourList[colour]) ||
                game.blockAt(i)->colour == game.colourList[colour])
                continue;
            // A paint is tapped once, and only if some block lacks it.
            if (!isTaken) play.tap(game.paintButtons->child(colour)->child(0));
            isTaken = true;
            play.tap(game.blockAt(i));
        }
    }
    // The last right block sets the game to rest again, so this shows that the picture was
    // finished.
    ASSERT_TRUE(game.isResting);
}

TEST(CarPixelArt, PlaysThreePicturesToItsReward) {
    Play play("CarPixelArt");
    auto& game = *play.first<CarPixelArtGame>();
    // The truck needs 1.8 seconds to arrive, so no block has fallen yet.
    play.wait(2);
    play.tap(game.blockAt(32));
    EXPECT_EQ(game.rightCount, game.blockCount) << "nothing is painted before the blocks have fallen";
    for (int picture = 0; picture < 3; picture++) {
        EXPECT_EQ(game.levelId, picture);
        repair(play, game);
        // levelId changes only after the truck has left, about 2.3 seconds after the last block.
        if (picture < 2) play.waitFor([&] { return game.levelId == picture + 1; }, 15);
    }
    play.waitFor("MiniGame");
    EXPECT_EQ(settings.get("save_level", 0), 2) << "the next visit begins with the picture that ended this one";
}

TEST(CarPixelArt, AFingerThatHasWaitedOnTheBlocksPaints) {
    Play play("CarPixelArt");
    auto& game = *play.first<CarPixelArtGame>();
    play.wait(3);
    // The finger goes down while the game still rests and stays down. Both 45 and 47 are among the
    // blocks that fall.
    play.press(game.blockAt(45));
    play.waitFor([&] { return !game.isResting; }, 10);
    play.moveTo(game.blockAt(47));
    EXPECT_EQ(game.blockAt(47)->colour, game.selectedColour);
}

TEST(CarPixelArt, ASavedPictureThatIsNoLongerThereMeansTheFirst) {
    Play play("CarPixelArt", [] { settings.set("save_level", 99); });
    EXPECT_EQ(play.first<CarPixelArtGame>()->levelId, 0);
}

TEST(CarPixelArt, AnyChildCanPlayIt) { childPlays("CarPixelArt", 300); }

}  // namespace car_pixel_art
