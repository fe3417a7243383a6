/*
 * Gathers the state of the scene's entities into one JSON object and hands it back to them. Saving
 * and loading both start from `currentState`, which prefers the saved file and falls back on the
 * default in the content. `initialize` has to come first, since it sets the file that both use.
 */
#include "core/unused/save_load_manager.h"

#include <nlohmann/json.hpp>

#include "core/scene_state/json_data_service.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"

void SaveLoadManager::initialize() {
    auto inside = pathInside(dataFolder(), persistentSaveFilePath);
    if (!inside) throw std::runtime_error("the scene's state has no place in the data folder");
    file = *inside;
    ObjectFinder::instance().numberAllOf(object().scene());
}

Json SaveLoadManager::currentState() const {
    try {
        // A first run without a saved file ends in the catch below and goes on to the default.
        return JSONDataService::loadData(file, false);
    } catch (const std::exception& missing) {
        log("Loading from resource, as " + std::string(missing.what()));
    }
    // Only the bare name counts: `saves/farm.json` is looked for as `json/farm.json` in the
    // content.
    auto name = std::filesystem::path(defaultSaveFilePath).stem().string();
    if (auto text = readFile(contentFolder() / "json" / (name + ".json"))) return JSONDataService::loadDefaultData(*text);
    log("NO DEFAULT FILE FOUND!");
    return Json::object();
}

void SaveLoadManager::save() {
    // Starting from the old state, not an empty one, keeps the parts of entities that are absent
    // now.
    Json state = currentState();
    for (auto& entity : findAll<SaveableEntity>())
        events::guarded(entity.get(), [&] { state[entity->id] = entity->captureState(); });
    if (JSONDataService::saveData(file, state, false)) onSaveCompleted();
}

void SaveLoadManager::load() {
    Json state = currentState();
    // An entity without a part in the state stays as the scene made it.
    for (auto& entity : findAll<SaveableEntity>())
        if (auto part = state.find(entity->id); part != state.end()) entity->restoreState(*part);
    onLoadCompleted();
}

void SaveLoadManager::saveDefaultFile(const Json& collection) const {
    auto name = std::filesystem::path(defaultSaveFilePath).filename();
    if (JSONDataService::saveDefaultData(dataFolder() / name, collection)) log("DEFAULT SAVE FILE SAVED!");
}
