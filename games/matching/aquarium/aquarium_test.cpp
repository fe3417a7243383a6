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
            game.wait(0.5f);
            EXPECT_TRUE(piece->wearer() == tank.allDropItem[1]) << "it wears it until it sneezes";
            game.waitFor([&] { return !piece->isMoving && distance(piece->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(tank.dropCount, 0);
        }
        if (round == 3) {
            EXPECT_TRUE(tank.allDragItem[0]->wearer() == tank.allDropItem[1]) << "the fish have got each other's faces";
        } else {
            game.tap(tank.allDropItem[0]);
            game.wait(0.1f);
            EXPECT_EQ(tank.allDropItem[0]->object().sway().turn != 0, round < 5) << "all holes of the giant are in one body";
            game.wait(0.6f);
        }
        for (int i = 0; i < 3; i++) {
            EXPECT_TRUE(tank.allDropItem[i]->dragItemRef == tank.allDragItem[i]);
            game.press(tank.allDragItem[i]);
            game.moveTo(tank.allDropItem[i]);
            Vec2 before = tank.allDropItem[i]->position();
            game.wait(0.2f);
            EXPECT_EQ(distance(tank.allDropItem[i]->position(), before) > 0, round > 1 && round < 5)
                << "a piece above it does not stop it";
            game.lift();
            EXPECT_FALSE(tank.allDropItem[i]->isFaceless()) << "nobody else's piece stays on it";
        }
        EXPECT_TRUE(game.all<FishPiece>().empty());
        game.waitFor([&] { return tank.roundCount == round; });
    }
    game.waitFor([&] { return tank.school->get<Collider>()->isOn(); });
    Vec2 before = tank.divers[0]->position();
    game.press(Vec2{0, 0});
    for (Vec2 place : {Vec2{4, 1}, Vec2{-4, -1}, Vec2{3, -1}}) {
        game.moveTo(place);
        game.wait(1.2f);
    }
    game.lift();
    EXPECT_GT(distance(before, tank.divers[0]->position()), 0.5f) << "all follow the finger";
    game.waitFor("MiniGame");
}

TEST(Aquarium, AnyChildCanPlayIt) { childPlays("Aquarium", 600); }

}  // namespace aquarium
