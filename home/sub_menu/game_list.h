#pragma once
#include <optional>
#include <string>
#include <vector>

/// A category of games. The members have the names that they have in the list's file.
struct GameCategory {
    std::string asseteBundleName;  ///< the content pack that its games come in; empty if they come with the app
    std::string catagoryName;
    std::string submenuPrefabPath;      ///< where the templates of its items are
    std::vector<std::string> allGames;  ///< scenes, in the order in which they are played
};

struct GameList {
    std::vector<GameCategory> data;
};

/// The built-in list `json/android.json`. What it does not say stays empty, and what nobody knows in it is passed over.
GameList readGameList();

struct Categories {
    /// The first of that name; none if there is none.
    static std::optional<GameCategory> named(const std::string& catagoryName);
};
