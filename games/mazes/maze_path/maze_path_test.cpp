#include "games/mazes/maze_path/maze_path.h"

#include <gtest/gtest.h>

#include <map>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace maze_path {

/// Finds the way as a child's eyes do, by the pixels: through places that have some room around them.
std::vector<Vec2> wayOut(const MazePathGame& game) {
    constexpr float step = 0.2f;
    auto maze = game.level->get<MazePicture>();
    Rect bounds = maze->get<Collider>()->bounds();
    auto isFree = [&](Vec2 place) {
        for (Vec2 side : {Vec2{0.4f, 0}, Vec2{-0.4f, 0}, Vec2{0, 0.4f}, Vec2{0, -0.4f}}) {
            Vec2 share = place + side - bounds.min;
            int x = static_cast<int>(share.x / bounds.size().x * static_cast<float>(maze->texture.width()));
            int y = static_cast<int>(share.y / bounds.size().y * static_cast<float>(maze->texture.height()));
            if (!bounds.holds(place + side) || maze->texture.at(x, y).a > 99) return false;
        }
        return true;
    };
    using Spot = std::pair<int, int>;
    Vec2 goal = maze->finish();
    auto placeOf = [&](Spot spot) { return goal + Vec2{static_cast<float>(spot.first), static_cast<float>(spot.second)} * step; };
    std::map<Spot, Spot> next{{{0, 0}, {0, 0}}};
    Spot start;
    for (std::vector<Spot> open{{0, 0}}; !open.empty();) {
        std::vector<Spot> further;
        for (auto [x, y] : open) {
            if (distance(placeOf({x, y}), game.startPlace) < step) start = {x, y};
            for (Spot to : {Spot(x + 1, y), Spot(x - 1, y), Spot(x, y + 1), Spot(x, y - 1)})
                if (isFree(placeOf(to)) && next.try_emplace(to, x, y).second) further.push_back(to);
        }
        open = further;
    }
    std::vector<Vec2> places;
    for (Spot at = start; at != Spot(); at = next.at(at)) places.push_back(placeOf(at));
    if (!places.empty()) places.push_back(goal);
    return places;
}

/// After the story the ladybird walks in.
Ref<MazePathGame> begin(Play& play) {
    auto game = play.first<MazePathGame>();
    play.waitFor([&] { return game->playButton->isShown(); }, 10);
    play.tap(game->playButton);
    play.waitFor([&] { return game->ladybird->collider->isOn(); }, 3);
    return game;
}

void draw(Play& play, const std::vector<Vec2>& places) {
    auto game = play.first<MazePathGame>();
    play.press(game->ladybird);
    for (Vec2 place : places) play.moveTo(place);
    play.lift();
    play.waitFor([&] { return game->ladybird->collider->isOn() || game->hasArrived; }, 30);
}

TEST(MazePath, PlaysFiveMazesToItsReward) {
    Play play("MazePath");
    for (int level = 0; level < 5; level++) {
        auto game = begin(play);
        EXPECT_EQ(game->levelId, level);
        draw(play, {game->ladybird->position() + Vec2{0, 3}});
        EXPECT_LT(distance(game->ladybird->position(), game->startPlace), 1) << "nobody walks through a wall";
        EXPECT_FALSE(game->hasArrived);
        draw(play, wayOut(*game));
        ASSERT_TRUE(game->hasArrived) << level;
        if (level == 4) break;
        play.waitFor([&] { return !game->areButtonsLocked; }, 40);
        play.tap(game->buttons->child(1)->child(0));
        play.waitFor([&] { return !game && play.first<MazePathGame>(); });
    }
    play.waitFor("MiniGame", 40);
    EXPECT_EQ(GameManager::instance->gameData.currentLevelId, 5);
    EXPECT_EQ(MazePathGame::played, 0);
}

TEST(MazePath, EveryMazeHasAWayToTheFriend) {
    Play play("MazePath");
    for (size_t level = 0; level < play.first<MazePathGame>()->mazes.size(); level++) {
        GameManager::instance->gameData.currentLevelId = static_cast<int>(level);
        auto before = play.first<MazePathGame>();
        openScene("MazePath");
        play.waitFor([&] { return !before && play.first<MazePathGame>(); });
        play.wait(0.1f);
        EXPECT_GT(wayOut(*play.first<MazePathGame>()).size(), 20) << level;
    }
}

TEST(MazePath, AFastFingerDoesNotJumpOverAWall) {
    Play play("MazePath");
    auto game = begin(play);
    draw(play, {game->friendly->position()});
    EXPECT_FALSE(game->hasArrived);
    EXPECT_FALSE(game->drawn) << "the line is gone when it has been walked";
    play.tap(game->ladybird);
    play.wait(0.5f);
    EXPECT_TRUE(game->ladybird->collider->isOn()) << "a mere tap does no harm";
}

TEST(MazePath, ALineBeginsAtTheLadybird) {
    Play play("MazePath");
    auto game = begin(play);
    Vec2 start = game->ladybird->position();
    play.tap(start + Vec2{0.7f, 0});
    play.wait(0.05f);
    EXPECT_LT(distance(game->ladybird->position(), start), 0.3f) << "she walks, and does not leap, to a finger at her side";
    play.waitFor([&] { return game->ladybird->collider->isOn(); });

    Vec2 besideThinWall{-3.9f, -0.6f}, across = turned({1, 0}, 300);
    game->ladybird->setPosition(besideThinWall);
    play.wait(0.1f);
    play.press(besideThinWall + across * 0.8f);
    play.moveTo(besideThinWall + across * 2);
    EXPECT_FALSE(game->drawn) << "behind the wall";
}

TEST(MazePath, AStrokeThatAPauseEndsIsFollowedByANewOne) {
    Play play("MazePath");
    auto game = begin(play);
    play.press(game->ladybird);
    play.moveTo(game->ladybird->position() + Vec2{0.6f, 0});
    game::pause(true);
    game::pause(false);
    play.waitFor([&] { return game->ladybird->collider->isOn(); }, 30);
    play.press(game->ladybird);
    play.moveTo(game->ladybird->position() + Vec2{0.6f, 0});
    EXPECT_TRUE(game->drawn);
}

TEST(MazePath, TheHandComesBackToAChildThatMerelyTaps) {
    Play play("MazePath");
    auto game = begin(play);
    play.tap(game->ladybird);
    EXPECT_FALSE(game->drawingHand->object().isShown());
    play.waitFor([&] { return game->drawingHand->object().isShown(); }, 7);
    draw(play, wayOut(*game));
    play.wait(6);
    EXPECT_FALSE(game->drawingHand->object().isShown()) << "the ladybird has met its friend";
}

TEST(MazePath, AnyChildCanPlayIt) { childPlays("MazePath", 600); }

}  // namespace maze_path
