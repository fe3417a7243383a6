/*
 * Keeps key-value settings in memory and mirrors them to a JSON file in the current data folder.
 * Reads and changes go through all(), which reloads values and defaults once the folder differs
 * from the remembered one. Changes only set isChanged; save(), registered for the end phase, then
 * writes the whole map.
 */
#include "engine/settings.h"

#include <nlohmann/json.hpp>

#include "engine/content.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"

using nlohmann::json;

namespace {
const bool isInFrame = (game::at(game::Phase::end, [] { settings.save(); }), true);
}  // namespace

Settings settings("settings.json", {.lastCopy = true}, "json/settings.json");

void Settings::remove(std::string_view key) {
    if (auto found = all().find(key); found != values.end()) {
        values.erase(found);
        isChanged = true;
    }
}

void Settings::save() {
    // Fetched before the test, since a folder change reloads and clears isChanged.
    auto& current = all();
    if (!isChanged) return;
    isChanged = false;
    json text = json::object();
    for (auto& [key, value] : current) std::visit([&](auto& one) { text[key] = one; }, value);
    writeFileSoon(std::filesystem::path(folder) / fileName, text.dump(1, ' ', false, json::error_handler_t::replace), keeping);
}

Settings::Values& Settings::all() {
    if (folder != dataFolder().native()) {
        isChanged = false;
        values.clear();
        // Set before loading, because load() builds the path of a damaged file from it.
        folder = dataFolder().native();
        loadFile(std::filesystem::path(folder) / fileName, [this](const std::string& text) { load(text); });
        defaults = builtIn.empty() ? Values() : valuesFrom(readContent(builtIn).value_or("{}"));
    }
    return values;
}

void Settings::load(const std::string& text) try { values = valuesFrom(text); } catch (const std::exception&) {
    if (!keeping.onlyOwner) throw;
    // Put aside, it could still be read after a sign-out.
    log("Damaged file " + fileName);
    std::filesystem::remove(std::filesystem::path(folder) / fileName);
}

Settings::Values Settings::valuesFrom(const std::string& text) {
    Values read;
    const json all = json::parse(text);
    // Throws unless the top level is an object, so "[]" counts as damaged too. Booleans, nulls and
    // nested values are skipped.
    for (auto& [key, value] : all.get_ref<const json::object_t&>()) {
        if (value.is_string())
            read[key] = value.get<std::string>();
        else if (value.is_number_float())
            read[key] = value.get<float>();
        else if (value.is_number_integer())
            read[key] = value.get<int>();
    }
    return read;
}

void Settings::write(std::string_view key, Value value) {
    auto found = all().find(key);
    // The held type counts too: int 1 replaced by float 1 is a change.
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    isChanged = true;
}
