#include "games/mazes/skeleton_maze/skeleton_maze.h"

#include <gtest/gtest.h>

#include <map>

#include "games/mazes/engine/maze_play.h"

namespace skeleton_maze {

bool isLaidOut(const Ref<FoundThing>& thing) { return thing->get<Collider>()->isOn(); }

/// Puts all that comes out of the basket on the skeleton.
void putTogether(Play& game) {
    auto maze = game.first<SkeletonMaze>();
    int level = maze->curLevel;
    game.waitFor([&] { return !game.all<FoundThing>().empty(); }, 20);
    while (maze->curLevel == level) {
        auto next = [&] {
            auto all = game.all<FoundThing>();
            auto found = std::ranges::find_if(all, isLaidOut);
            return found == all.end() ? nullptr : *found;
        };
        game.waitFor([&] { return next() || maze->curLevel != level; });
        if (next()) game.drag(next(), maze->skeleton);
    }
}

TEST(SkeletonMaze, PlaysToItsDance) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    size_t garments = 0;
    for (int level = 0; level < 3; level++) {
        game.waitFor([&] { return maze->handleDrag; });
        maze_play::clearMaze(game);
        EXPECT_EQ(maze->runsAlong, level == 2) << "the skeleton looks for its last bones itself";
        for (auto& item : maze->collectionList) garments += item->get<Garment>() != nullptr;
        putTogether(game);
    }
    EXPECT_EQ(maze->skeleton->arrangedBones.size(), 9);
    EXPECT_EQ(garments, 3);
    game.waitFor([&] { return maze->danceMove == 1; });
    game.tap(maze->stage->child("DanceButton"));
    EXPECT_EQ(maze->skeleton->figure->get<Animator>()->state(), "dance2");
    for (auto& dancer : game.all<Dancer>()) {
        game.wait(1);
        game.tap(dancer);
        EXPECT_EQ(dancer->get<Animator>()->state(), dancer->move);
    }
    game.wait(2);
    float ground = maze->digger->position().y;
    for (auto& dancer : game.all<Dancer>()) {  // an impatient child does not wait until they have landed
        game.tap(dancer);
        game.wait(0.2f);
    }
    game.wait(2);
    EXPECT_NEAR(maze->digger->position().y, ground, 0.01f);
    game.tap(maze->stage->child("LightButton"));
    EXPECT_TRUE(maze->darkBg->isShown());
    for (auto& box : maze->musicBox) {
        game.wait(0.8f);
        game.tap(box);
    }
    game.wait(1);
    game.tap(maze->stage->child("LightButton"));
    EXPECT_FALSE(maze->darkBg->isShown());
    game.tap(maze->stage->child("DanceButton"));
    game.wait(3);
}

TEST(SkeletonMaze, OnlyBonesThatWereBroughtGlowInTheDark) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->handleDrag; });
    maze_play::leadTo(game, maze->level->way.find('X'));
    putTogether(game);
    auto& brought = maze->skeleton->arrangedBones;
    ASSERT_LE(brought.size(), 3);
    auto tints = [&] {
        std::map<std::string, Colour> all;
        for (auto& bone : maze->allBones) {
            auto& joint = bone->get<Bone>()->joint;
            all[joint] = std::ranges::find(maze->skeleton->figure->clothes.all, joint, &Clothes::One::name)->colour;
        }
        return all;
    };
    auto before = tints();
    maze->lightSwitch();
    for (auto& [joint, colour] : tints()) {
        bool glows = std::ranges::find(brought, joint) != brought.end();
        EXPECT_EQ(colour != before[joint], glows) << joint;
        EXPECT_EQ(colour.r + colour.g + colour.b > 0.5f, glows) << joint;
    }
}

TEST(SkeletonMaze, TheDogIsItselfAgainAfterEachSpell) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->handleDrag; });
    Ref<Object> dog = maze->character->characterAnimator->objectPointer(), look = maze->character->look;
    auto state = [&] {
        return std::tuple(dog->isShown(), std::round(dog->scale().y * 50), std::round(look->localPosition().y * 50));
    };
    auto usual = state();
    std::vector<Ref<MazeSpot>> spells{game.first<Eruption>(), game.first<GhostBrew>(), game.first<GiantMushroom>()};
    std::erase(spells, nullptr);  // not each maze has all of them
    EXPECT_GE(spells.size(), 2u);
    for (auto& spell : spells) {
        for (int times = 0; times < 2; times++) {  // the dog turns round
            spell->entered(*maze->character);
            game.wait(0.5f);
            EXPECT_NE(state(), usual);
        }
        game.wait(5);
        EXPECT_EQ(state(), usual);
    }
}

TEST(SkeletonMaze, EveryPlanCanBeHurriedThrough) {
    Play game("SkeletonMaze");
    maze_play::checkPlans("12345", "123");
}

TEST(SkeletonMaze, AnyChildCanPlayIt) { childPlays("SkeletonMaze", 600); }

}  // namespace skeleton_maze
