#include "games/matching/aquarium/aquarium.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace aquarium {

TEST(Aquarium, PlaysToItsReward) {
    Play game("Aquarium");
    auto& tank = *game.first<SceneManagerAquariumPuzzle>();
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return std::abs(tank.fishBowl->position().x + 2.15f) < 0.001f && game.all<FishPiece>().size() == 3; });
        game.wait(1.5f);
        if (round == 2) {
            auto piece = tank.allDragItem[0];
            Vec2 home = piece->position();
            game.tap(piece);  // an impatient tap
            game.wait(1);
            game.drag(piece, tank.allDropItem[1]);
            game.waitFor([&] { return !piece->isMoving && distance(piece->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(tank.dropCount, 0);
        }
        for (int i = 0; i < 3; i++) {
            EXPECT_TRUE(tank.allDropItem[i]->dragItemRef == tank.allDragItem[i]);
            game.drag(tank.allDragItem[i], tank.allDropItem[i]);
        }
        EXPECT_TRUE(game.all<FishPiece>().empty());
        game.waitFor([&] { return tank.roundCount == round; });
    }
    game.waitFor("MiniGame");
}

TEST(Aquarium, AnyChildCanPlayIt) { childPlays("Aquarium", 600); }

}  // namespace aquarium
