#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace sort_fish_and_aliens {

struct SortFishAndAliens : testing::Test {
    Play game{"SortFishAndAliens"};
    SceneManagerSortFishAndAlien& race = *game.first<SceneManagerSortFishAndAlien>();

    Ref<FishOrAlien> arrived() {
        Ref<FishOrAlien> found;
        game.waitFor([&] {
            for (auto& one : game.all<FishOrAlien>())
                if (one->get<Box>()->isOn()) return found = one, true;
            return false;
        });
        return found;
    }
    void carry(Ref<FishOrAlien> creature, bool home = true) {
        bool isSpace = (creature->habitat == Habitat::space) == home;
        game.drag(creature, Vec2{0.3f, 0} + turned({0, isSpace ? 2.5f : -2.5f}, race.world().turn));
    }
};

TEST_F(SortFishAndAliens, PlaysToItsReward) {
    game.tap(Vec2{1, 0});  // an impatient child taps where nothing is yet
    auto lost = arrived();
    Vec2 home = lost->position();
    carry(lost, false);
    game.waitFor([&] { return lost->get<Box>()->isOn(); }, 3);
    EXPECT_NEAR(distance(lost->position(), home), 0, 1e-3);
    EXPECT_EQ(race.monkeyScore + race.bunnyScore, 0);

    while (std::max(race.monkeyScore, race.bunnyScore) < race.totalRound) {
        int sorted = race.monkeyScore + race.bunnyScore;
        auto creature = arrived();
        carry(creature);
        EXPECT_EQ(race.monkeyScore + race.bunnyScore, sorted + 1);
        EXPECT_LE(std::abs(race.monkeyScore - race.bunnyScore), 2) << "it stays close";
        EXPECT_LT(drawPlace(*findObject("Surface")->get<Visual>()), drawPlace(*creature->object().getBelow<Visual>()))
            << "it is seen while it leaves";
    }
    EXPECT_EQ(race.world().turn, 180) << "towards the end the sea is above";
    game.waitFor([&] { return race.littleWhale->get<Box>()->isOn(); }, 10);
    game.drag(race.littleWhale, Vec2{0, 2.5f});
    game.waitFor([&] { return race.cup != nullptr; }, 10);
    EXPECT_EQ(race.world().turn, 0);
    game.wait(0.2f);
    Vec2 place = race.cup->position();
    for (int i = 0; i < 3; i++) {
        game.tap(race.whale);
        game.wait(0.4f);  // the cup is still in the air
    }
    game.wait(1);
    EXPECT_LT(distance(race.cup->position(), place), 0.1f) << "it comes down to where it was";
    EXPECT_NE(race.monkeyUi->isActive(), race.bunnyUi->isActive());
    EXPECT_EQ(race.monkeyUi->isActive(), race.monkeyScore == race.totalRound);
    game.waitFor("MiniGame");
}

TEST(SortFishAndAliensAtRandom, AnyChildCanPlayIt) { childPlays("SortFishAndAliens", 600); }

}  // namespace sort_fish_and_aliens
