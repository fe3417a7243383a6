#pragma once
#include <string>

#include "core/player/game_data.h"

/// The player's record as one JSON object with a member for each field.
std::string toJson(const GameData& data);
/// Throws if a record that nothing else vouches for holds what no game could have left there.
void checkRecord(const GameData& data);
/// Throws if the text is damaged or fails `checkRecord`. Missing members stay new.
GameData gameDataFromJson(const std::string& text);
