#include "games/search/scene_jigsaw/scene_jigsaw.h"

#include <gtest/gtest.h>

#include <set>

#include "core/back/back_button.h"
#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace scene_jigsaw {

TEST(SceneJigsaw, PlaysToItsReward) {
    Play game("SceneJigsaw");
    auto& train = *game.first<SceneManagerJigsawPuzzle>();
    auto& cutter = *game.first<JigsawPuzzleCreator>();
    std::set<std::string> seen;
    for (auto& scene : train.instantiatedScenes) seen.insert(scene->name);
    EXPECT_EQ(seen.size(), 3) << "three different scenes";

    for (int round = 1; round <= 3; round++) {
        if (round > 1) pullAlong(game);
        game.wait(round == 1 ? 3 : 0.5f);
        game.tap(Vec2{1, 0});  // an impatient child taps whoever comes
        game.waitFor(
            [&] {
                return train.puzzleCreateCount == round && std::ssize(cutter.listOfDragImage) == (round == 1 ? 4 : 6) &&
                       !train.disableClickOnScreen;
            },
            20);
        auto first = cutter.listOfDragImage[0]->get<ScenePiece>();
        Vec2 home = first->position();
        game.drag(first, cutter.listOfCropImage[1]);
        EXPECT_TRUE(train.disableClickOnScreen);
        game.drag(cutter.listOfDragImage[2], cutter.listOfCropImage[2]);
        EXPECT_EQ(train.dropCounter, 0) << "nothing moves while a piece flies home";
        game.wait(1.1f);
        float floats = round > 1 ? 0.5f : 1e-3f;  // somebody holds it
        EXPECT_NEAR(distance(first->position(), home), 0, floats);
        EXPECT_NEAR(first->object().localTurn(), first->defaultRotation, 1e-3);

        for (int i = 0; i < cutter.numberOfCell; i++) {
            EXPECT_TRUE(cutter.listOfCropImage[i]->isOn());
            game.drag(cutter.listOfDragImage[i], cutter.listOfCropImage[i]);
            if (i + 1 < cutter.numberOfCell) {
                EXPECT_EQ(train.dropCounter, i + 1);
                EXPECT_FALSE(cutter.listOfCropImage[i]->isOn()) << "the living scene is seen there";
            }
            game.wait(0.2f);
        }
        EXPECT_TRUE(cutter.listOfDragImage.empty()) << "the scene lives again";
        EXPECT_FALSE(cutter.resultSprite->object().isActive());
        game.wait(1.2f);
        EXPECT_FALSE(train.stars[round - 1]->isShown());
        game.tap(train.frame->position());
        game.wait(0.1f);
        EXPECT_TRUE(train.stars[round - 1]->isShown()) << "who lives there steps out of the picture";
    }
    game.waitFor([&] { return game.all<Veil>().size() == 3; });
    game.wait(1);
    for (auto& veil : game.all<Veil>()) {
        game.tap(veil);
        game.wait(0.8f);
    }
    game.waitFor("MiniGame");
}

TEST(SceneJigsaw, APieceThatIsLetGoOnAButtonFliesHome) {
    Play game("SceneJigsaw");
    auto& train = *game.first<SceneManagerJigsawPuzzle>();
    game.waitFor([&] { return train.puzzleCreateCount == 1 && !train.disableClickOnScreen; }, 20);
    auto piece = JigsawPuzzleCreator::instance->listOfDragImage[0]->get<ScenePiece>();
    Vec2 home = piece->position();
    game.drag(piece, game.first<DoubleTapToBack>());
    game.wait(1);
    EXPECT_LT(distance(piece->position(), home), 1e-3f);
}

TEST(SceneJigsaw, WhatIsStirredUpTwiceRestsAsLargeAsBefore) {
    Play game("SceneJigsaw");
    auto& train = *game.first<SceneManagerJigsawPuzzle>();
    game.waitFor([&] { return train.puzzleCreateCount == 1 && !train.disableClickOnScreen; }, 20);
    train.setAlive(false);
    auto scene = train.instantiatedScenes[0];
    auto things = scene->allBelow<Visual>();
    std::vector<Vec2> sizes;
    for (auto& thing : things) sizes.push_back(thing->object().localScale());
    for (int piece = 0; piece < 2; piece++) {
        train.stirUp(boundsOf(*scene));
        game.wait(0.4f);
    }
    EXPECT_TRUE(std::ranges::any_of(things, [](auto& thing) { return motion::isAnyRunning(thing); }));
    game.wait(2);
    for (size_t i = 0; i < things.size(); i++)
        EXPECT_LT(distance(things[i]->object().localScale(), sizes[i]), 1e-3f) << things[i]->object().name;
}

TEST(SceneJigsaw, SomebodyCanStepOutOfEveryPicture) {
    Play game("SceneJigsaw");
    auto& train = *game.first<SceneManagerJigsawPuzzle>();
    for (auto& kind : train.allScenes) {
        auto scene = copyAt(kind, Vec2{0, 20});
        auto& name = scene->get<LivingScene>()->star;
        auto isStar = [&](auto& figure) { return figure->figureName() == name; };
        EXPECT_TRUE(std::ranges::any_of(scene->allBelow<Figure>(), isStar)) << kind->name;
        train.stars[0]->getBelow<Figure>(true)->become(name);
        for (auto state : {"happy", "dance", "giggle", "no", "idle"})
            EXPECT_TRUE(train.stars[0]->getBelow<Animator>(true)->knows(state)) << name << " " << state;
    }
}

TEST(SceneJigsaw, AnyChildCanPlayIt) { childPlays("SceneJigsaw", 600); }

}  // namespace scene_jigsaw
