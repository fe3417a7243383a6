#include "games/learning/number_castle/number_castle.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace number_castle {

bool canBeTouched(const auto& thing) { return thing->template get<Collider>()->isOn(); }

TEST(NumberCastle, PlaysToItsReward) {
    Play game("NumberCastle");
    auto& castle = *game.first<NumberCastleGameManager>();
    auto& waiting = castle.get<TouchEach>()->waiting();
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return game.first<NumberPiece>() && canBeTouched(game.first<NumberPiece>()); });
        EXPECT_EQ(castle.index, round);
        auto piece = game.first<NumberPiece>();
        Vec2 home = piece->position();
        game.drag(piece, home + Vec2{0, 1.5f});
        game.waitFor([&] { return canBeTouched(piece) && distance(piece->position(), home) < 0.001f; }, 3);

        while (game.first<NumberPiece>()) {
            game.drag(game.first<NumberPiece>(), castle.instantiateNumber->position());
            game.wait(0.5f);
        }
        game.waitFor([&] { return castle.hammer->nail != nullptr; });
        while (castle.instantiateNumber) {
            if (castle.hammer->nail) game.tap(castle.hammer);
            game.wait(0.6f);
        }

        game.waitFor(
            [&] { return castle.storeCastlePiece.size() == size_t(round) && canBeTouched(castle.storeCastlePiece.back()); });
        auto part = castle.storeCastlePiece.back();
        game.drag(part, part->position() + Vec2{0, 2});
        game.wait(1);
        EXPECT_FALSE(castle.stampButton->object().isShown()) << "it fell to the ground";
        Vec2 grip = part->get<Collider>()->bounds().middle() - part->position();
        game.drag(part, part->places().front()->position() + grip);
        game.waitFor([&] { return !waiting.empty(); });
        EXPECT_EQ(waiting.size(), round) << "as many live in it as its number says";
        touchAll(game, 0.5f);
        if (round == 5) break;
        game.waitFor([&] { return castle.stampButton->object().isShown(); });
        game.tap(part);
        EXPECT_TRUE(part->object().parent()) << "a tap does not pull it down";
        game.wait(0.8f);
        game.tap(castle.stampButton);
        castle.partPlaced();  // a hasty child puts a part on the castle
        EXPECT_FALSE(canBeTouched(castle.stampButton)) << "one number after another";
    }
    game.waitFor([&] { return !waiting.empty(); });
    auto tower = waiting.front();
    game.drag(tower, tower->position() + Vec2{-2, 3});
    EXPECT_TRUE(tower->parent()) << "nobody pulls the finished castle down";
    touchAll(game, 0.7f);
    game.waitFor("MiniGame");
}

TEST(NumberCastle, AnyChildCanPlayIt) { childPlays("NumberCastle", 600); }

}  // namespace number_castle
