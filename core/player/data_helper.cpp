/*
 * Saves the player's record to one file and loads it back, filling up rows that are too short.
 */
#include "core/player/data_helper.h"

#include "core/player/first_rewards.h"
#include "core/player/saved_form.h"
#include "engine/files.h"

static std::filesystem::path file() { return dataFolder() / "savedGame.dat"; }

void DataHelper::Save(const GameData& data) { writeFileSoon(file(), toSavedForm(data), {.lastCopy = true}); }

GameData DataHelper::Load() {
    GameData data;
    loadFile(file(), [&](const std::string& content) { data = fromSavedForm(content); });
    // A new record has this unset, so its rows stay empty.
    if (data.dataIsSavedForPhase4) refillRows(data);
    return data;
}
