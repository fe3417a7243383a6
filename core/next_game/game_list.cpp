#include "core/next_game/game_list.h"

#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>

#include "engine/content.h"
#include "engine/log.h"

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(GameCategory, catagoryName, submenuPrefabPath, allGames)

namespace {
std::optional<GameCategory> firstCategory(const std::function<bool(const GameCategory&)>& isWanted) try {
    auto list = nlohmann::json::parse(readContent("json/android.json").value_or(""));
    for (auto& category : list.at("data").get<std::vector<GameCategory>>())
        if (isWanted(category)) return category;
    return std::nullopt;
} catch (const std::exception& failure) {
    logMistake(std::string("the list of games cannot be read: ") + failure.what());
    return std::nullopt;
}
}  // namespace

std::optional<GameCategory> categoryNamed(const std::string& name) {
    return firstCategory([&](auto& one) { return one.catagoryName == name; });
}

std::optional<GameCategory> categoryOf(const std::string& game) {
    return firstCategory([&](auto& one) { return std::ranges::find(one.allGames, game) != one.allGames.end(); });
}
