#include "games/search/hat_shuffle/hat_shuffle.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace hat_shuffle {

Ref<Hat> hatWithFruit(const HatShuffleGame& show, bool withFruit = true) {
    for (auto& hat : show.hats)
        if ((show.fruit->parent() == &hat->object()) == withFruit) return hat;
    return nullptr;
}

TEST(HatShuffle, PlaysToItsReward) {
    Play game("HatShuffle");
    auto& show = *game.first<HatShuffleGame>();
    auto canSearch = [&] { return show.hats[0]->collider->isOn(); };
    game.wait(3);
    game.tap(Vec2{0, -3});  // an impatient child taps a hat before anything hides there
    EXPECT_FALSE(show.isHatTapped);

    game.waitFor(canSearch);
    EXPECT_TRUE(show.hint->isShown());
    auto empty = hatWithFruit(show, false);
    game.tap(empty);
    game.wait(0.5f);
    game.tap(hatWithFruit(show));
    EXPECT_EQ(show.turn, 0) << "one hat after the other";
    game.wait(1.6f);
    EXPECT_TRUE(empty->collider->isOn()) << "an empty hat can be tapped again";

    for (int turn = 0; turn < 3; turn++) {
        game.waitFor(canSearch);
        EXPECT_FALSE(show.hint->isShown()) << "the hand comes once";
        game.tap(hatWithFruit(show));
        if (turn == 0) {
            game.waitFor([&] { return show.fruit->get<Collider>()->isOn(); }, 8);
            for (int bite = 0; bite < 4; bite++) {
                game.tap(show.fruit);
                game.wait(0.1f);
            }
            EXPECT_EQ(show.turn, 1) << "a bite for each tap";
        }
        game.waitFor([&] { return show.turn == turn + 1; }, 20);
        EXPECT_TRUE(show.board[turn]->tick->isShown());
    }
    game.waitFor("MiniGame", 12);
}

TEST(HatShuffle, TheFruitStaysWithTheHatThatTheEyeFollows) {
    Play game("HatShuffle");
    auto& show = *game.first<HatShuffleGame>();
    game.waitFor([&] { return hatWithFruit(show) != nullptr; });
    Vec2 place = show.fruit->position();
    float farthest = 0;  // in a frame
    game.waitFor([&] {
        Vec2 before = std::exchange(place, show.fruit->position());
        farthest = std::max(farthest, distance(before, place));
        return show.hats[0]->collider->isOn();
    });
    EXPECT_GT(farthest, 0);
    EXPECT_LT(farthest, 1);
}

TEST(HatShuffle, AnyChildCanPlayIt) { childPlays("HatShuffle", 600); }

}  // namespace hat_shuffle
