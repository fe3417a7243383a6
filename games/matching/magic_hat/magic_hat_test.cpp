#include "games/matching/magic_hat/magic_hat.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace magic_hat {

void waveWand(Play& game, Ref<Wand> wand) {
    game.waitFor([&] { return wand->isOffered(); }, 5);
    game.wait(0.5f);
    game.press(wand);
    for (float side : {-1, 1, -1, 1}) game.moveTo(Vec2{1.25f + side, 0.6f});
    EXPECT_TRUE(wand->hasWorked());
    game.lift();
}

Ref<Shape> twinOnTable(const Play& game) {
    auto name = game.first<MagicHatManager>()->shapeInHat()->name();
    for (auto& shape : game.all<Shape>())
        if (!shape->upperShape && shape->name() == name) return shape;
    return nullptr;
}

TEST(MagicHat, PlaysToItsReward) {
    Play game("MagicHat");
    auto& show = *game.first<MagicHatManager>();
    game.wait(0.6f);
    game.tap(show.zazIntroAni);
    for (int round = 1; round <= show.restartCount; round++) {
        game.waitFor([&] { return show.isEndGame && show.buttonOn->isActive(); });
        game.tap(show.boxList[0]);  // too early: the hat is still on his head
        EXPECT_EQ(show.boxTapCount, 0);
        game.tap(show.buttonOn->position());
        game.waitFor([&] { return show.isGamePanelOn; });
        for (auto& box : show.boxList) game.tap(box);
        EXPECT_EQ(show.boxTapCount, 4);
        game.wait(1.1f);

        Ref<Shape> twin = twinOnTable(game), other;
        for (auto& shape : game.all<Shape>())
            if (!shape->upperShape && shape != twin) other = shape;
        ASSERT_TRUE(twin) << "the shape of the hat is always on the table";
        game.drag(other, show.hat->position());
        game.wait(1.1f);
        EXPECT_EQ(other->position(), other->defaultPos);
        EXPECT_EQ(show.matchCount, round - 1);
        game.drag(twin, show.hat->position() + Vec2{0, 2});
        if (round == show.restartCount) {
            EXPECT_EQ(show.matchCount, round - 1) << "the last trick takes two";
            game.waitFor([&] { return show.shapeInHat()->name() != twin->name(); }, 5);
            game.drag(twinOnTable(game), show.hat->position() + Vec2{0, 2});  // while its twin still rises
            auto second = show.shapeInHat();
            game.wait(1.1f);
            EXPECT_GT(second->position().y, show.hat->position().y) << "it does not fall through the hat";
            EXPECT_LT(second->shape->order, show.hat->child("Front")->get<Visual>()->order) << "it sinks behind the brim";
        }
        EXPECT_EQ(show.matchCount, round);
        waveWand(game, show.wand);
        if (round < show.restartCount)
            game.waitFor([&] { return std::ranges::count_if(show.company, &Object::isShown) == round; }, 5);
    }
    EXPECT_TRUE(show.giant->object().isShown());
    waveWand(game, show.wand);
    game.waitFor("MiniGame");
}

TEST(MagicHat, AnyChildCanPlayIt) { childPlays("MagicHat", 600); }

}  // namespace magic_hat
