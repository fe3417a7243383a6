#include "games/vehicles/fix_the_boat/fix_the_boat.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace fix_the_boat {

TEST(FixTheBoat, PlaysToItsReward) {
    Play play("FixTheBoat");
    auto& game = *play.first<SceneManagerFixTheBoat>();
    auto wipe = [&](Ref<Object> tool, float step, float from = -0.85f, float to = 0.65f) {
        play.press(tool);
        for (float y = from; y < to; y += step)
            for (float x = -2.9f; x < 3; x += 1.15f) play.moveTo(game.boat->object().world()(Vec2{x, y}));
        play.lift();
    };
    play.wait(1.1f);  // the patches glide in
    for (auto& patch : play.all<Patch>())
        for (auto& hole : play.all<Hole>())
            if (hole->get<Sprite>()->picture == patch->get<Sprite>()->picture) {
                play.drag(patch, hole->position());
                break;
            }
    play.waitFor([&] { return game.step == game.nailing; }, 5);
    while (game.step == game.nailing) {
        play.tap(game.hammer);
        play.wait(1);
    }
    ASSERT_EQ(game.step, game.scrubbing);
    wipe(game.scrubber, 0.6f);
    ASSERT_EQ(game.step, game.rinsing) << game.scrubber->foamCount;
    wipe(game.bucket, 1);
    ASSERT_EQ(game.step, game.painting) << game.bucket->foamRemoveCount;
    play.wait(3);
    float from = -0.85f;
    for (int colour : {0, 3, 1}) {
        play.tap(game.colourButtonParent->child(colour));
        play.waitFor([&] { return game.brush->get<Collider>()->isOn(); }, 2);
        wipe(game.brush, 0.45f, from, from + 0.4f);
        from += 0.5f;
    }
    ASSERT_TRUE(game.arrow->isShown()) << game.colourSprite->covered;
    play.tap(game.arrow);
    std::vector<Picture> wishes;
    for (int fish = 0; fish < 4; fish++) {
        play.waitFor([&] { return game.thoughtBubble->isShown(); }, 10);
        play.wait(1.2f);  // and so do the fish
        EXPECT_EQ(std::ranges::count(wishes, game.wished->picture), 0) << "it is aboard already";
        wishes.push_back(game.wished->picture);
        for (auto& one : play.all<Fish>())
            if (one->get<Sprite>()->picture != game.wished->picture && fish == 0) {
                Vec2 home = one->position();
                play.drag(one, game.boat);
                play.waitFor([&] { return one->get<Collider>()->isOn(); }, 3);
                EXPECT_LT(distance(one->position(), home), 0.01f) << "the wrong one comes back";
            }
        for (auto& one : play.all<Fish>())
            if (one->get<Sprite>()->picture == game.wished->picture) {
                play.drag(one, game.boat);
                break;
            }
        EXPECT_EQ(game.fishGameCounter, fish + 1);
    }
    play.waitFor([&] { return game.step == game.spouting; }, 5);
    float height = game.boat->position().y;
    for (int spout = 0; spout < 3; spout++) {
        play.tap(game.whale);
        play.wait(spout == 0 ? 0.3f : 1);  // the second one comes while all are in the air
    }
    EXPECT_NEAR(game.boat->position().y, height + 1.86f, 0.01f);
    EXPECT_NEAR(distance(game.rim.front()->parent()->position(), game.boat->position()), 0, 0.15f) << "all are back in the boat";
    play.waitFor("MiniGame");
}

TEST(FixTheBoat, AnyChildCanPlayIt) { childPlays("FixTheBoat", 300); }

}  // namespace fix_the_boat
