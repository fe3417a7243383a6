#include "engine/settings.h"

#include <nlohmann/json.hpp>

#include "engine/content.h"
#include "engine/game.h"

using nlohmann::json;

namespace {
const bool isInFrame = [] {
    game::at(game::Phase::end, [] {
        constexpr int tenSeconds = 600;
        static int frames = 0;
        if (settings.hasChanged() || ++frames % tenSeconds == 0) settings.save();
    });
    game::at(game::Phase::paused, [] {
        settings.save();
        finishWriting();
    });
    return true;
}();
}  // namespace

Settings settings("settings.json", {.lastCopy = true}, "json/settings.json");

void Settings::remove(std::string_view key) {
    if (auto found = all().find(key); found != values.end()) {
        values.erase(found);
        isChanged = true;
    }
}

void Settings::save() {
    auto& current = all();
    if (hasFailed->exchange(false)) isChanged = true;  // there may be room by now
    if (!isChanged) return;
    isChanged = false;
    json text = json::object();
    for (auto& [key, value] : current) std::visit([&](auto& one) { text[key] = one; }, value);
    writeFileSoon(folder / fileName, text.dump(1, ' ', false, json::error_handler_t::replace), keeping, hasFailed);
}

Settings::Values& Settings::all() {
    if (folder.native() != dataFolder().native()) {
        isChanged = *hasFailed = false;
        values.clear();
        folder = dataFolder();
        loadFile(folder / fileName, [this](const std::string& text) { values = valuesFrom(text); }, keeping);
        defaults = builtIn.empty() ? Values() : valuesFrom(readContent(builtIn).value_or("{}"));
    }
    return values;
}

Settings::Values Settings::valuesFrom(const std::string& text) {
    Values read;
    const json all = json::parse(text);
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
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    isChanged = true;
}
