#include "games/search/scene_jigsaw/scene_jigsaw.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/play.h"

namespace scene_jigsaw {

TEST(SceneJigsaw, PlaysToItsReward) {
    Play game("SceneJigsaw");
    auto& train = *game.first<SceneJigsawGame>();
    auto& cutter = *game.first<SceneCutter>();
    std::set<std::string> seen;
    for (auto& scene : train.carried) seen.insert(scene->name);
    EXPECT_EQ(seen.size(), 3) << "three different scenes";

    for (int round = 1; round <= 3; round++) {
        game.wait(3);
        game.tap(Vec2{1, 0});  // an impatient child taps whoever comes
        game.waitFor([&] { return train.photographed == round && cutter.pieces.size() == 6 && !train.piecesLock; }, 20);
        auto first = cutter.pieces[0]->get<ScenePiece>();
        Vec2 home = first->position();
        game.drag(first, cutter.cells[1]);
        EXPECT_TRUE(train.piecesLock);
        game.drag(cutter.pieces[2], cutter.cells[2]);
        EXPECT_EQ(train.placedCount, 0) << "nothing moves while a piece flies home";
        game.wait(1.1f);
        EXPECT_NEAR(distance(first->position(), home), 0, 1e-3);
        EXPECT_NEAR(first->object().localTurn(), first->defaultRotation, 1e-3);

        for (int i = 0; i < 6; i++) {
            EXPECT_FALSE(cutter.cells[i]->isOn());
            game.drag(cutter.pieces[i], cutter.cells[i]);
            if (i < 5) {
                EXPECT_EQ(train.placedCount, i + 1);
                EXPECT_TRUE(cutter.cells[i]->isOn()) << "the photograph shows it";
            }
            game.wait(0.2f);
        }
        EXPECT_TRUE(cutter.pieces.empty()) << "the scene lives again";
        EXPECT_FALSE(cutter.resultSprite->object().isActive());
    }
    game.waitFor("MiniGame");
}

TEST(SceneJigsaw, PiecesGoAlongWithTheirTraysWhenThePhoneIsFolded) {
    Play game("SceneJigsaw", [] { setScreenWidth(2400); });
    auto& train = *game.first<SceneJigsawGame>();
    auto& cutter = *game.first<SceneCutter>();
    game.waitFor([&] { return train.photographed == 1 && cutter.pieces.size() == 6 && !train.piecesLock; }, 20);
    game.wait(0.6f);
    game.press(cutter.pieces[0]);
    setScreenWidth(1440);
    game.wait(1);
    game.moveTo(Vec2{0, 4});
    game.lift();
    game.wait(1.2f);
    for (auto& one : cutter.pieces) {
        auto piece = one->get<ScenePiece>();
        EXPECT_LT(distance(piece->position(), piece->restingPlace()), 0.01f) << piece->name();
        EXPECT_NEAR(piece->object().localScale().y, piece->restingScale(), 0.01f) << piece->name();
        EXPECT_TRUE(mainCamera()->view().holds(boundsOf(piece->object()).min)) << piece->name();
        EXPECT_TRUE(mainCamera()->view().holds(boundsOf(piece->object()).max)) << piece->name();
    }
}

TEST(SceneJigsaw, AnyChildCanPlayIt) { childPlays("SceneJigsaw", 600); }

}  // namespace scene_jigsaw
