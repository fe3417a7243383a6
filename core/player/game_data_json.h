#pragma once
#include <string>

#include "core/player/game_data.h"

/// The player's record as one JSON object with a member for each field.
std::string toJson(const GameData& data);
/// Throws if the text is damaged or holds what no game could have left there. Missing members stay new.
GameData gameDataFromJson(const std::string& text);
