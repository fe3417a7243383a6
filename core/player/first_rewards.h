#pragma once
#include <algorithm>

#include "core/player/game_data.h"

/// What a child has on the first day.
constexpr int firstSmileys = 10;
/// What it finds in the reward games.
void giveFirstRewards(GameData& data);

/// Calls `row(value, firstValue)` for each row whose places games know by number. Those of a new record are empty.
template <class Data, class Row>
void forRowsOfPlaces(Data& data, Row&& row) {
    std::vector<bool> room(60, false);
    std::fill_n(room.begin(), 3, true);
    row(data.numberOfStickerToShow, std::vector<int>(3, 1));
    row(data.isPresentInScene, room);
    row(data.selectedItemNo, std::vector<int>(6, -1));
    row(data.avalableDressCount, std::vector<int>(6, 2));
    row(data.showRewardNotification, std::vector<bool>(4, false));
}
/// Places that such a row lacks come back as they were on the first day.
void refillRows(GameData& data);
