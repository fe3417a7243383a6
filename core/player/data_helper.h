#pragma once
#include "core/player/game_data.h"

/// Keeps the player's record on the device, in "savedGame.dat".
struct DataHelper {
    /// Written behind the frame's back; a failure is logged.
    static void Save(const GameData& data);
    /// A new record if none was saved or nothing of it can be read.
    static GameData Load();
};
