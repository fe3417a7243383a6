#include "games/matching/aquarium/aquarium.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace aquarium {

TEST(Aquarium, PlaysToItsReward) {
    Play game("Aquarium");
    auto& museum = *game.first<AquariumGame>();
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return std::abs(museum.tank->position().x + 2.15f) < 0.001f && game.all<FishPiece>().size() == 3; });
        game.wait(1.5f);
        if (round == 2) {
            auto piece = museum.fishPieces[0];
            Vec2 home = piece->position();
            game.tap(piece);  // an impatient tap
            game.wait(1);
            auto fish = museum.puzzleFish[0];
            Vec2 hole = museum.puzzleFish[1]->object().child("Cut")->position();
            Rect box = fish->get<Collider>()->bounds();
            fish->setPosition(fish->position() + hole + Vec2{0.3f, 0} - Vec2{box.min.x, box.middle().y});  // right beside it
            game.drag(piece, hole);
            game.waitFor([&] { return !piece->isMoving && distance(piece->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(museum.dropCount, 0);
        }
        for (int i = 0; i < 3; i++) game.drag(museum.fishPieces[i], museum.puzzleFish[i]);
        EXPECT_TRUE(game.all<FishPiece>().empty());
        game.waitFor([&] { return museum.roundCount == round; });
    }
    game.waitFor("MiniGame");
}

TEST(Aquarium, EveryFishIsWholeInItsTank) {
    Play game("Aquarium");
    auto& museum = *game.first<AquariumGame>();
    Rect water = boundsOf(*museum.tank->child("Back")).shrunk(0.2f);
    auto fish = museum.puzzleFish[0];
    fish->place = {3, -3};  // near a corner
    for (auto& kind : museum.kinds) {
        fish->become({kind, museum.cuts[0]});
        Rect seen = boundsOf(*fish->object().child("Fish"));
        EXPECT_TRUE(water.holds(seen.min) && water.holds(seen.max)) << kind.alive->name;
    }
}

TEST(Aquarium, AnyChildCanPlayIt) { childPlays("Aquarium", 600); }

}  // namespace aquarium
