/*
 * Saves the player's record in its saved form and reads it back; unreadable content makes
 * `fromSavedForm` throw before `data` is assigned, so it stays as it was.
 */
#include "core/player/saved_game.h"

#include "core/player/first_rewards.h"
#include "core/player/saved_form.h"
#include "engine/files.h"

static std::filesystem::path file() { return dataFolder() / "savedGame.dat"; }

void SavedGame::save(const GameData& data) { writeFileSoon(file(), toSavedForm(data), {.lastCopy = true, .byChild = true}); }

GameData SavedGame::load() {
    GameData data;
    loadFile(file(), [&](const std::string& content) { data = fromSavedForm(content); });
    if (data.dataIsSavedForPhase4) refillRows(data);
    return data;
}
