#include "games/mazes/ball_maze/ball_maze.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "engine/settings.h"

namespace ball_maze {

Ref<RollingBall> readyBall(Play& game) {
    game.waitFor([&] { return game.first<RollingBall>() && game.first<BallMazeGame>()->drawingHand->object().isShown(); }, 10);
    game.wait(0.2f);
    return game.first<RollingBall>();
}

void draw(Play& game, const std::vector<Vec2>& places) {
    auto ball = game.first<RollingBall>();
    game.press(ball);
    for (Vec2 place : places) game.moveTo(place);
    game.lift();
    game.waitFor([&] { return !ball->isRolling && (ball->collider->isOn() || ball->isFinished); }, 20);
}

TEST(BallMaze, PlaysThreeMazesToItsReward) {
    Play game("BallMaze");
    auto maze = game.first<BallMazeGame>();
    game.tap(Vec2{0, 0});  // an impatient child taps the large ball
    for (int number = 0; number < 3; number++) {
        auto ball = readyBall(game);
        Vec2 start = ball->position();
        draw(game, {start + Vec2{0, 1.7f}});
        EXPECT_LT(distance(ball->position(), start), 1.5f) << "no way through a hedge";
        EXPECT_FALSE(ball->isFinished);
        draw(game, maze->drawingHand->way());
        EXPECT_TRUE(ball->isFinished) << number;
        if (number == 2) break;
        game.wait(2);
        EXPECT_TRUE(maze->nextPanel->isShown());
        game.tap(maze->nextPanel->child("Next"));
        EXPECT_EQ(maze->levelNumber, number + 1);
    }
    EXPECT_FALSE(maze->nextPanel->isShown());
    EXPECT_EQ(settings.get("HighScore", 0), 3) << "the next visit goes on from here";
    game.waitFor("MiniGame");
}

TEST(BallMaze, EveryMazeHasAWayOutAndTheLastIsFollowedByTheFirst) {
    Play game("BallMaze", [] { settings.set("HighScore", 12); });
    auto maze = game.first<BallMazeGame>();
    EXPECT_EQ(maze->levelNumber, 0) << "saved by an app with more mazes";
    for (size_t number = 0; number < maze->mazes.size(); number++) {
        EXPECT_EQ(maze->levelNumber, number);
        auto ball = readyBall(game);
        maze->showWayOut();
        EXPECT_TRUE(maze->exitHand->isShown());
        auto way = maze->drawingHand->way();
        game.press(ball);
        for (Vec2 place : way) game.moveTo(place);
        EXPECT_TRUE(ball->isFinished) << number;
        EXPECT_FALSE(maze->exitHand->isShown()) << "the hint is no longer needed";
        maze->playNext();
        game.lift();
    }
    EXPECT_EQ(maze->levelNumber, 0);
}

TEST(BallMaze, TheBalloonsPopInView) {
    Play game("BallMaze", [] { settings.set("HighScore", 1); });  // there the ball begins at the top
    game.wait(1.9f);
    auto balloon = game.first<BallMazeGame>()->current->child("LargeBall/Balloon3");
    EXPECT_LT(balloon->get<Collider>()->bounds().max.y, mainCamera()->view().max.y);
}

TEST(BallMaze, AFingerOnTheHedgeBesideTheBallDoesNotDrawItIn) {
    Play game("BallMaze");
    auto ball = readyBall(game);
    Vec2 start = ball->position(), hedge = start + Vec2{0, ball->collider->bounds().size().y / 2 - 0.05f};
    game.press(hedge);
    game.moveTo(hedge + Vec2{2, 0});
    game.lift();
    game.wait(3);
    draw(game, game.first<BallMazeGame>()->drawingHand->way());
    EXPECT_TRUE(ball->isFinished) << "the next line begins on its middle";
}

TEST(BallMaze, AFingerThatLiftsOnTheFriendHasReachedHim) {
    Play game("BallMaze");
    auto ball = readyBall(game);
    Vec2 friendly = game.first<BallMazeGame>()->finish;
    ball->setPosition(friendly - Vec2{2.2f, 0});
    draw(game, {friendly - Vec2{0.75f, 0}});  // the line ends 0.25 before the finger
    EXPECT_TRUE(ball->isFinished);
}

TEST(BallMaze, AHedgehogComesOutAndStopsTheLine) {
    Play game("BallMaze");
    auto ball = readyBall(game);
    Ref<Collider> hedgehog;
    for (auto& one : game.all<Collider>())
        if (one->object().tag == "Hedgehog") hedgehog = one;
    Vec2 place = hedgehog->position(), start = ball->position();
    EXPECT_EQ(hedgehog->get<Sprite>()->colour.a, 0);
    float besides = place.x + std::abs(place.y - start.y);
    draw(game, {{besides, start.y}, {besides, place.y}, place});
    game.wait(0.6f);
    EXPECT_EQ(hedgehog->get<Sprite>()->colour.a, 1);
    EXPECT_GT(distance(ball->position(), place), 0.5f);
    EXPECT_TRUE(ball->collider->isOn()) << "and the child draws on from there";
}

TEST(BallMaze, TheHandComesBackToWhereTheBallLies) {
    Play game("BallMaze");
    auto ball = readyBall(game);
    auto hand = game.first<BallMazeGame>()->drawingHand;
    auto way = hand->way();
    draw(game, {way.begin(), way.begin() + way.size() / 2});
    EXPECT_FALSE(hand->object().isShown());
    game.waitFor([&] { return hand->object().isShown(); }, 7);
    EXPECT_LT(distance(hand->position(), ball->position()), 1);
    float seen = 0, farthest = 0;
    for (int i = 0; i < 25; i++) {
        game.wait(0.1f);
        seen = std::max(seen, hand->object().child("Hand")->get<Sprite>()->colour.a);
        farthest = std::max(farthest, distance(hand->position(), ball->position()));
    }
    EXPECT_EQ(seen, 1);
    EXPECT_GT(farthest, 1);
    EXPECT_LT(farthest, 3) << "the rest of the way is for the child to find";

    ball->setPosition({-4.48f, 1.56f});
    EXPECT_GT(hand->way().size(), 1) << "also out of the gap between the hedgehog and a hedge";
}

TEST(BallMaze, AnyChildCanPlayIt) { childPlays("BallMaze", 600); }

}  // namespace ball_maze
