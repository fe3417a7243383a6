#pragma once
#include <optional>
#include <string>
#include <vector>

/// A category of games. The members have the names that they have in the built-in list, `json/android.json`.
struct GameCategory {
    std::string catagoryName;
    std::string submenuPrefabPath;      ///< where the templates of its items are
    std::vector<std::string> allGames;  ///< scenes, in the order in which they are played
};

/// None if the list has none of that name.
std::optional<GameCategory> categoryNamed(const std::string& name);
/// None if the list does not have this scene.
std::optional<GameCategory> categoryOf(const std::string& game);
