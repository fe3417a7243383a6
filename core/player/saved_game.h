#pragma once
#include "core/player/game_data.h"

/// Keeps the player's record on the device, in "savedGame.dat".
struct SavedGame {
    /// Written behind the frame's back; a failure is logged.
    static void save(const GameData& data);
    /// A new record if none was saved or nothing of it can be read.
    static GameData load();
};
