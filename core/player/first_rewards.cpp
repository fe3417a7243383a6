/*
 * Sets what the reward games start with, and fills up rows that are too short.
 */
#include "core/player/first_rewards.h"

#include <algorithm>

void giveFirstRewards(GameData& data) {
    data.dataIsSavedForPhase4 = true;
    data.avalableToppinsCount = 6;
    data.totalNumberOfActiveToy = 0;
    data.avalableObjectsCount = 5;
    forRowsOfPlaces(data, [](auto& row, const auto& first) { row = first; });
}

void refillRows(GameData& data) {
    forRowsOfPlaces(data, [](auto& row, const auto& first) {
        // Only the missing end is added: {5, 3} against six 2s becomes {5, 3, 2, 2, 2, 2}.
        if (row.size() < first.size()) row.insert(row.end(), first.begin() + static_cast<long>(row.size()), first.end());
    });
}
