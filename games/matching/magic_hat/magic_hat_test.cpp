#include "games/matching/magic_hat/magic_hat.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace magic_hat {

TEST(MagicHat, PlaysToItsReward) {
    Play game("MagicHat");
    auto& show = *game.first<MagicHatGame>();
    for (int round = 1; round <= show.gameRound; round++) {
        game.waitFor([&] { return show.waiting == MagicHatGame::Waiting::forButton; });
        game.tap(show.presents[0]);  // too early: the hat is still on his head
        EXPECT_TRUE(show.presents[0]->isClosed());
        game.tap(show.button->position());
        game.waitFor([&] { return show.waiting == MagicHatGame::Waiting::forTwin; });
        for (auto& present : show.presents) game.tap(present);
        EXPECT_TRUE(show.areAllOpen());
        game.wait(1.1f);

        Ref<Shape> twin, other;
        for (auto& shape : game.all<Shape>())
            if (&shape->object() != &show.shapeInHat()->object())
                (shape->name() == show.shapeInHat()->name() ? twin : other) = shape;
        ASSERT_TRUE(twin) << "the shape of the hat is always on the table";
        game.drag(other, show.hat->position());
        game.wait(1.1f);
        EXPECT_EQ(other->position(), other->homePlace);
        EXPECT_EQ(show.roundCount, round - 1);
        game.tap(twin);
        EXPECT_EQ(show.roundCount, round - 1) << "nobody has carried it there";
        game.wait(1.1f);
        game.drag(twin, show.hat->position() + Vec2{0, 2});
        EXPECT_EQ(show.roundCount, round);
        game.waitFor([&] { return std::ranges::count_if(show.company, &Object::isShown) == round; }, 5);
    }
    game.waitFor("MiniGame");
}

TEST(MagicHat, AnyChildCanPlayIt) { childPlays("MagicHat", 600); }

}  // namespace magic_hat
