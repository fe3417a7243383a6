/*
 * Plays the game with a simulated finger, from the patches to the reward, and checks `step` and
 * `caught` on the way. The long test follows the order of the game, since each step opens the
 * next. A shorter one takes a patch while the row still slides in, and the last leaves the scene
 * to childPlays().
 */
#include "games/vehicles/fix_the_boat/fix_the_boat.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace fix_the_boat {

TEST(FixTheBoat, PlaysToItsReward) {
    Play play("FixTheBoat");
    auto& game = *play.first<FixTheBoatGame>();
    // Columns 0.45 apart are just wide enough for the scrubber, which wants more than 0.4 between
    // bubbles, and narrow enough for the bucket, which takes foam up to 0.7 away. A step of 1
    // gives two rows, at -1.5 and -0.5.
    auto wipe = [&](Ref<Object> tool, float step) {
        play.press(tool);
        for (float y = -1.5f; y < 0.3f; y += step)
            for (float x = -3.4f; x < 3.5f; x += 0.45f) play.moveTo(Vec2{x, y});
        play.lift();
    };
    play.wait(1.1f);  // the patches glide in
    for (auto& patchRow : play.all<Patch>())
        for (auto& hole : play.all<Hole>())
            if (hole->get<Sprite>()->picture == patchRow->get<Sprite>()->picture) {
                play.drag(patchRow, hole->position());
                break;
            }
    play.waitFor([&] { return game.step == game.nailing; }, 5);
    while (game.step == game.nailing) {
        play.tap(game.hammer);
        play.wait(1);
    }
    ASSERT_EQ(game.step, game.scrubbing);
    wipe(game.scrubber, 0.3f);
    ASSERT_EQ(game.step, game.rinsing) << game.scrubber->laid;
    wipe(game.bucket, 1);
    ASSERT_EQ(game.step, game.painting) << game.bucket->foam->children().size();
    // The colour tabs need one second, and then 0.3 for each of them.
    play.wait(3);
    play.drag(game.colourTabs->child(0), game.boat);  // a hand pulls the colour to where it belongs
    wipe(game.brush, 0.5f);
    ASSERT_TRUE(game.arrow->isShown()) << game.surface->covered;
    play.tap(game.arrow);
    for (int fish = 0; fish < 4; fish++) {
        play.waitFor([&] { return game.thoughtBubble->isShown(); }, 10);
        auto fishes = play.all<Fish>();
        // Fish caught in earlier rounds are not among these, as climbIn() takes the Fish part off
        // them.
        auto right =
            *std::ranges::find(fishes, game.wished->picture, [](auto& one) { return one->template get<Sprite>()->picture; });
        auto comesBack = [&](Ref<Fish> one, const Play::Target& from) {
            Vec2 home = one->position();
            play.drag(one, from);
            play.waitFor([&] { return one->get<Collider>()->isOn(); }, 3);
            EXPECT_LT(distance(one->position(), home), 0.01f);
        };
        // First a wrong fish at the boat, then in the next round the right one away from it.
        // Neither may count, so `caught` still grows by one a round.
        if (fish == 0) comesBack(right == fishes[0] ? fishes[1] : fishes[0], game.boat);
        if (fish == 1) comesBack(right, Vec2{mainCamera()->view().min.x + 0.8f, 3});  // from the sky
        play.drag(right, game.boat);
        EXPECT_EQ(game.caught, fish + 1);
    }
    play.waitFor("MiniGame");
}

TEST(FixTheBoat, APatchThatIsTakenOnItsWayInFindsItsPlace) {
    Play play("FixTheBoat");
    // The slide takes a second. The patch is taken before its end and held beyond it, so the glide
    // home that ends the slide leaves it out.
    play.wait(0.8f);
    auto patch = play.first<Patch>();
    play.press(patch);
    play.moveTo(Vec2{-5.5f, 4});
    play.wait(1);
    play.lift();
    play.wait(2);
    for (auto& other : play.all<Patch>()) EXPECT_NEAR(other->position().y, patch->position().y, 0.01f);
}

TEST(FixTheBoat, AnyChildCanPlayIt) { childPlays("FixTheBoat", 300); }

}  // namespace fix_the_boat
