#pragma once
#include <functional>

#include "core/player/game_data.h"

// What a child has won, built and chosen on two devices, in one. With `isOthers`, what is here was another family's until then,
// and only what has come since counts.

/// `before` is the record as the account had it when it was last heard of.
GameData joined(const GameData& before, const GameData& ours, const GameData& theirs, bool isOthers = false);

/// The decorated room, as its file has it. Things that both had `isKnown`: what is missing here of them was thrown away.
std::string joinedRoom(const std::string& ours, const std::string& theirs,
                       const std::function<bool(const std::string& thing)>& isKnown, bool isOthers = false);
/// A line each, below the header.
std::vector<std::string> thingsInRoom(const std::string& room);
