#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace sort_fish_and_aliens {

struct SortFishAndAliens : testing::Test {
    Play game{"SortFishAndAliens"};
    SortFishAndAliensGame& race = *game.first<SortFishAndAliensGame>();

    Ref<Drifter> arrived() {
        Ref<Drifter> found;
        game.waitFor([&] {
            for (auto& one : game.all<Drifter>())
                if (one->get<Box>()->isOn()) return found = one, true;
            return false;
        });
        return found;
    }
    void carry(Ref<Drifter> creature, bool home = true) {
        bool isUp = (creature->habitat == Habitat::space) == home;
        game.drag(creature, Vec2{1, isUp ? 2.5f : -2.f});
    }
};

TEST_F(SortFishAndAliens, PlaysToItsReward) {
    game.tap(Vec2{1, 0});  // an impatient child taps where nothing is yet
    auto lost = arrived();
    Vec2 home = lost->position();
    carry(lost, false);
    game.waitFor([&] { return lost->get<Box>()->isOn(); }, 3);
    EXPECT_NEAR(distance(lost->position(), home), 0, 1e-3);
    EXPECT_EQ(race.monkey->score + race.bunny->score, 0);

    while (std::max(race.monkey->score, race.bunny->score) < race.pointsToWin) {
        int sorted = race.monkey->score + race.bunny->score;
        auto creature = arrived();
        EXPECT_EQ(game.all<Drifter>().size(), static_cast<size_t>(sorted + 1)) << "they come one at a time";
        carry(creature);
        EXPECT_EQ(race.monkey->score + race.bunny->score, sorted + 1);
        EXPECT_LE(std::abs(race.monkey->score - race.bunny->score), 2) << "it stays close";
        EXPECT_LT(drawPlace(*findObject("Surface")->get<Visual>()), drawPlace(*creature->object().getBelow<Visual>()))
            << "it is seen while it leaves";
    }
    game.wait(5);
    EXPECT_NE(race.monkey->cup->isActive(), race.bunny->cup->isActive());
    EXPECT_EQ(race.monkey->cup->isActive(), race.monkey->score == race.pointsToWin);
    game.waitFor("MiniGame");
}

TEST(SortFishAndAliensAtRandom, AnyChildCanPlayIt) { childPlays("SortFishAndAliens", 600); }

}  // namespace sort_fish_and_aliens
