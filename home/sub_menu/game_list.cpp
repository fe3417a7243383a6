#include "home/sub_menu/game_list.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/content.h"
#include "engine/log.h"

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(GameCategory, asseteBundleName, catagoryName, submenuPrefabPath, allGames)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(GameList, data)

GameList readGameList() {
    try {
        return nlohmann::json::parse(readContent("json/android.json").value_or("")).get<GameList>();
    } catch (const std::exception& failure) {
        logMistake(std::string("the list of games cannot be read: ") + failure.what());
        return {};
    }
}

std::optional<GameCategory> Categories::named(const std::string& catagoryName) {
    auto all = readGameList().data;
    auto found = std::ranges::find(all, catagoryName, &GameCategory::catagoryName);
    return found == all.end() ? std::nullopt : std::optional(*found);
}
