#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"
#include "games/mazes/walk_game.h"

/// For tests: a child that mends roads.
namespace walk_play {

/// The hole that waits for what is offered, once the right piece can be carried there.
Ref<WalkHole> openHole(const Play& play, Ref<RopePiece>& piece);

/// Up to the end of the second road; returns how many pieces that took.
int mendRoads(Play& play);

}  // namespace walk_play
