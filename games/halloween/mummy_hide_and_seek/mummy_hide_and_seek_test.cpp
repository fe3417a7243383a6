#include "games/halloween/mummy_hide_and_seek/mummy_hide_and_seek.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/window.h"

namespace mummy_hide_and_seek {

struct MummyHideAndSeek : testing::Test {
    Play game{"MummyHideAndSeek"};
    MummyHideAndSeekGame& hall = *game.first<MummyHideAndSeekGame>();

    std::vector<Ref<Coffin>> coffins(bool withMummy) {
        std::vector<Ref<Coffin>> found;
        for (auto& coffin : game.all<Coffin>())
            if (coffin->hasMummy == withMummy) found.push_back(coffin);
        return found;
    }
    void waitForStormToPass() {
        game.waitFor([&] { return hall.storm->isShown(); }, 18.1f);
        game.waitFor([&] { return !hall.storm->isShown(); }, 5.1f);
    }
};

TEST_F(MummyHideAndSeek, PlaysToItsReward) {
    game.tap(Vec2{0, -2});  // an impatient child
    for (int round = 1; round <= 5; round++) {
        waitForStormToPass();
        ASSERT_EQ(coffins(true).size(), 3u);
        if (round == 1) {
            game.tap(coffins(false)[0]);
            game.wait(2);
            EXPECT_EQ(hall.mummiesFound, 0) << "nobody is in there";
        }
        while (auto coffin = hall.help->next().thing) game.tap(coffin);
        game.waitFor([&] { return hall.roundsDone == round; }, 9.7f);
        EXPECT_FLOAT_EQ(hall.moonlight->fill, 0.2f * static_cast<float>(round));
    }
    game.waitFor("MiniGame", 12);
}

TEST_F(MummyHideAndSeek, NoCoffinOpensBeforeTheStormHasPassed) {
    for (int second = 0; second < 5; second++) {
        game.wait(1);
        for (auto& coffin : game.all<Coffin>()) ASSERT_FALSE(coffin->collider->isOn()) << "after " << second + 1 << " s";
    }
    game.wait(0.5f);
    for (auto& coffin : game.all<Coffin>()) EXPECT_TRUE(coffin->collider->isOn());
}

TEST_F(MummyHideAndSeek, ACoffinThatCannotBeOpenedYetCanBeKnockedAt) {
    game.wait(2.2f);
    auto coffin = coffins(true)[0];
    game.tap(coffin->position() + Vec2{0, 2});
    EXPECT_EQ(coffin->cover->get<Animator>()->state(), "shake");
    EXPECT_TRUE(coffin->hasMummy);
}

TEST_F(MummyHideAndSeek, TheTorchesComeAlongWhenAPhoneIsFolded) {
    for (int width : {2400, 1440}) {
        setScreenWidth(width);
        game.wait(0.1f);
        for (auto& torch : {hall.torch1, hall.torch2})
            EXPECT_NEAR(std::abs(torch->position().x), 0.46f * hall.camera->view().size().x, 0.01f) << width;
    }
}

TEST_F(MummyHideAndSeek, AFoundCoffinIsEmptyWhenItHasClosed) {
    waitForStormToPass();
    auto coffin = coffins(true)[0];
    game.tap(coffin);
    EXPECT_FALSE(coffin->hasMummy);
    game.wait(0.8f);
    EXPECT_FALSE(coffin->collider->isOn()) << "it is still closing";
    game.wait(0.3f);
    game.tap(coffin);
    game.wait(3);
    EXPECT_EQ(hall.mummiesFound, 1);
    EXPECT_EQ(hall.mummiesGone, 1);

    for (auto& other : coffins(true)) game.tap(other);
    EXPECT_EQ(hall.mummiesFound, 3);
    auto rest = std::ranges::find_if(hall.coffins, [](auto& one) { return one->template get<Collider>()->isOn(); });
    game.tap(*rest);
    EXPECT_TRUE((*rest)->get<Collider>()->isOn()) << "all are found, so no coffin opens any more";
}

TEST(MummyHideAndSeekAtRandom, AnyChildCanPlayIt) { childPlays("MummyHideAndSeek", 600); }

}  // namespace mummy_hide_and_seek
