#include "games/mazes/skeleton_maze/skeleton_maze.h"

#include <gtest/gtest.h>

#include <map>

#include "games/mazes/tile_maze/maze_play.h"

namespace skeleton_maze {

bool isLaidOut(const Ref<FoundThing>& thing) { return thing->get<Collider>()->isOn(); }

/// Puts all that comes out of the basket on the skeleton.
void putTogether(Play& game) {
    auto maze = game.first<SkeletonMaze>();
    int level = maze->levelNumber;
    game.waitFor([&] { return !game.all<FoundThing>().empty(); }, 20);
    while (maze->levelNumber == level) {
        auto next = [&] {
            auto all = game.all<FoundThing>();
            auto found = std::ranges::find_if(all, isLaidOut);
            return found == all.end() ? nullptr : *found;
        };
        game.waitFor([&] { return next() || maze->levelNumber != level; });
        if (next()) game.drag(next(), maze->skeleton);
    }
}

TEST(SkeletonMaze, PlaysToItsDance) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    size_t garments = 0;
    for (int level = 0; level < 3; level++) {
        game.waitFor([&] { return maze->canLead; });
        maze_play::clearMaze(game);
        for (auto& item : maze->found) garments += item->get<Garment>() != nullptr;
        putTogether(game);
    }
    EXPECT_EQ(maze->skeleton->ownBones.size(), 9);
    EXPECT_EQ(garments, 3);
    game.waitFor([&] { return maze->danceMove == 1; });
    for (auto dance : {"jig", "clap_along", "dance"}) {
        game.tap(maze->stage->child("DanceButton"));
        game.wait(4);
        EXPECT_EQ(maze->skeleton->figure->get<Animator>()->state(), dance) << "as long as the music plays";
    }
    game.tap(maze->stage->child("LightButton"));
    EXPECT_TRUE(maze->darkness->isShown());
    game.wait(3);
}

TEST(SkeletonMaze, TheDogStaysInReachWhenAPhoneIsFolded) {
    Play game("SkeletonMaze", [] { setScreenWidth(2400); });
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->canLead; });
    setScreenWidth(1440);
    game.wait(0.1f);
    game.press(maze->character);
    EXPECT_TRUE(maze->character->isLed);
    game.lift();

    setScreenWidth(2400);
    game.wait(0.1f);
    Vec2 end = maze->level->placeOf(maze->level->way.find('X'));
    maze->character->standAt({mainCamera()->view().max.x - 1, end.y});
    maze->shiftView(maze->level->view().last());
    setScreenWidth(1440);
    game.waitFor([&] { return maze->canLead; });
    EXPECT_TRUE(mainCamera()->view().holds(maze->character->position())) << "folded while the view goes on";
}

TEST(SkeletonMaze, OnlyBonesThatWereBroughtGlowInTheDark) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->canLead; });
    maze_play::leadTo(game, maze->level->way.find('X'));
    putTogether(game);
    auto& brought = maze->skeleton->ownBones;
    ASSERT_LE(brought.size(), 3);
    auto tints = [&] {
        std::map<std::string, Colour> all;
        for (auto& bone : maze->bones) {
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

TEST(SkeletonMaze, TheHandLeadsOnWhoStopsRightBeforeTheEnd) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->canLead; });
    Vec2 end = maze->level->placeOf(maze->level->way.find('X'));
    mainCamera()->setPosition({maze->level->view().around(end.x), 0});
    maze->character->standAt(end - Vec2{0.7f, 0});
    auto move = maze->help->next();
    ASSERT_TRUE(move.thing);
    game.drag(move.thing, move.goal);
    EXPECT_FALSE(maze->canLead) << "the maze is over";
}

TEST(SkeletonMaze, ABubbleBeforeTheDogLeavesTheFingerToIt) {
    Play game("SkeletonMaze");
    auto maze = game.first<SkeletonMaze>();
    game.waitFor([&] { return maze->canLead; });
    auto& legend = maze->level->legend;
    auto cauldron = std::ranges::find(legend, "b", &MazeLevel::Tile::sign)->tile->get<BubbleTile>();
    auto bubble = copyAt(cauldron->bubble, maze->character->position());
    game.wait(1);
    Vec2 start = maze->character->position();
    game.press(bubble->position());
    game.moveTo(start + Vec2{2, 0});
    game.wait(0.1f);
    EXPECT_FALSE(bubble) << "it has burst";
    EXPECT_GT(maze->character->position().x, start.x);
}

TEST(SkeletonMaze, EveryPlanCanBeHurriedThrough) {
    Play game("SkeletonMaze");
    maze_play::checkPlans("12345", "123");
}

TEST(SkeletonMaze, AnyChildCanPlayIt) { childPlays("SkeletonMaze", 600); }

}  // namespace skeleton_maze
