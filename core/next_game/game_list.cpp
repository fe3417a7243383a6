#include "core/next_game/game_list.h"

#include <nlohmann/json.hpp>

#include "engine/content.h"
#include "engine/log.h"

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(GameCategory, catagoryName, submenuPrefabPath, allGames)

std::optional<GameCategory> categoryNamed(const std::string& name) try {
    auto list = nlohmann::json::parse(readContent("json/android.json").value_or(""));
    for (auto& category : list.at("data").get<std::vector<GameCategory>>())
        if (category.catagoryName == name) return category;
    return std::nullopt;
} catch (const std::exception& failure) {
    logMistake(std::string("the list of games cannot be read: ") + failure.what());
    return std::nullopt;
}
