#pragma once
#include <string>
#include <string_view>

#include "core/player/game_data.h"

/// The player's record as one message of the published MS-NRBF format.
std::string toSavedForm(const GameData& data);
/// Throws if the bytes are damaged, which a checksum tells; older records have none. Members are found by name: what is unknown
/// is passed over, what is missing stays new.
GameData fromSavedForm(std::string_view bytes);
