#include "games/search/hat_shuffle/hat_shuffle.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace hat_shuffle {

Ref<Hat> hatWithFruit(const SceneManagerHatShuffle& show, bool withFruit = true) {
    for (auto& hat : show.hats)
        if ((show.fruit->parent() == &hat->object()) == withFruit) return hat;
    return nullptr;
}

TEST(HatShuffle, PlaysToItsReward) {
    Play game("HatShuffle");
    auto& show = *game.first<SceneManagerHatShuffle>();
    auto canSearch = [&] { return !show.isHiding && show.hats[0]->collider->isOn(); };
    auto hideUnder = [&](int hat) {
        game.waitFor([&] { return show.isHiding; });
        game.tap(show.hats[hat]);
        EXPECT_EQ(show.fruitHat, show.hats[hat]) << "the child chooses the hat";
    };
    hideUnder(2);
    game.wait(2);
    game.tap(show.hats[1]->position() + Vec2{0, 1});  // an impatient child taps the hats while they move
    EXPECT_FALSE(show.isHatTapped);

    game.waitFor(canSearch);
    EXPECT_TRUE(show.hint->isShown());
    auto empty = hatWithFruit(show, false);
    game.tap(empty);
    game.wait(0.5f);
    game.tap(hatWithFruit(show));
    EXPECT_EQ(show.itemCount, 0) << "one hat after the other";
    game.wait(1.6f);
    EXPECT_TRUE(empty->collider->isOn()) << "an empty hat can be tapped again";

    for (int turn = 0; turn < 3; turn++) {
        if (turn > 0) hideUnder(turn);
        if (turn == 1) {
            game.wait(2.4f);
            for (int beat = 0; beat < 3; beat++) {
                game.tap(show.hats[beat]->object().parent()->position() + Vec2{0, 1});
                game.wait(0.8f);
            }
        }
        if (turn == 2) {
            game.waitFor([&] { return show.isChildShuffling; });
            auto last = *std::ranges::max_element(show.hats, {}, [](auto& hat) { return hat->position().x; });
            Vec2 place = last->position();
            game.press(last);
            game.moveTo(place + Vec2{2, 1});
            game.wait(1.5f);
            EXPECT_EQ(last->position(), place) << "there is none beyond the last";
            game.lift();
            game.wait(0.7f);
            EXPECT_NE(last->position(), place) << "but any finger sends it off";
            for (int push = 1; push < 5; push++) {
                game.drag(show.hats[push % 3], show.hats[(push + 1) % 3]);
                game.wait(0.7f);
            }
            EXPECT_FALSE(show.isChildShuffling) << "each push lets two hats change places";
        }
        game.waitFor(canSearch);
        EXPECT_EQ(show.hint->isShown(), false) << "the hand comes once";
        game.tap(hatWithFruit(show));
        game.waitFor([&] { return show.overlay->isShown(); }, 8);
        EXPECT_EQ(show.hint->isShown(), turn == 0);
        for (int bite = 0; bite < 4; bite++) {
            game.tap(show.fruit);
            game.wait(0.4f);
        }
        EXPECT_EQ(show.itemCount, turn + 1) << "a bite for each tap";
        EXPECT_TRUE(show.progressItem[turn]->child(0)->isShown());
    }
    while (!show.rabbit->isShown()) {
        game.waitFor([&] { return !show.unopened.empty(); }, 3);
        game.tap(show.unopened.front());
        game.wait(0.7f);
    }
    game.waitFor("MiniGame", 12);
}

TEST(HatShuffle, TheHostsChooseAHatForWhoOnlyWatches) {
    Play game("HatShuffle");
    auto& show = *game.first<SceneManagerHatShuffle>();
    game.waitFor([&] { return show.fruitHat != nullptr; }, 9);
    game.waitFor([&] { return show.fruit->parent() == &show.fruitHat->object(); });
}

TEST(HatShuffle, AnyChildCanPlayIt) { childPlays("HatShuffle", 600); }

}  // namespace hat_shuffle
