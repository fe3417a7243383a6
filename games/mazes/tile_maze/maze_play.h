#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "games/mazes/tile_maze/maze_game.h"
#include "games/mazes/tile_maze/tiles.h"
#include "games/mazes/tile_maze/walker.h"

/// For tests: a child that leads the figure of a maze.
namespace maze_play {

/// All fields of the way to a field, under one finger as far as the view goes, and anew when it has gone on.
void leadTo(Play& game, int goal);

/// Everything there is, then the end.
void clearMaze(Play& game);

/// The way of a finger that cuts each corner so far from it.
std::vector<Vec2> hasty(const MazeWay& way, Vec2 from, int goal, float cut);

/// Whether the figure gets there with a finger of that speed. It is taken anew only when the view has gone on.
bool comesTo(const MazeWay& way, int goal, float speed, float width);

/// All mazes of a game: items stand in two places each, hurried fingers reach everything, and there are more dead ends from level
/// to level. Nobody gets to the end without one of the `needed` items.
void checkPlans(std::string_view items, std::string_view needed);

}  // namespace maze_play
