#include "games/matching/aquarium/aquarium.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace aquarium {

TEST(Aquarium, PlaysToItsReward) {
    Play game("Aquarium");
    auto& tank = *game.first<AquariumGame>();
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return std::abs(tank.fishBowl->position().x + 2.15f) < 0.001f && game.all<FishPiece>().size() == 3; });
        game.wait(1.5f);
        if (round == 2) {
            auto piece = tank.fishPieces[0];
            Vec2 home = piece->position();
            game.tap(piece);  // an impatient tap
            game.wait(1);
            game.drag(piece, tank.puzzleFish[1]);
            game.waitFor([&] { return !piece->isMoving && distance(piece->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(tank.dropCount, 0);
        }
        for (int i = 0; i < 3; i++) {
            EXPECT_TRUE(tank.puzzleFish[i]->ownItem == tank.fishPieces[i]);
            game.drag(tank.fishPieces[i], tank.puzzleFish[i]);
        }
        EXPECT_TRUE(game.all<FishPiece>().empty());
        game.waitFor([&] { return tank.roundCount == round; });
    }
    game.waitFor("MiniGame");
}

TEST(Aquarium, AnyChildCanPlayIt) { childPlays("Aquarium", 600); }

}  // namespace aquarium
