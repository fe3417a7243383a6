#include "tools/workshop/packs/packs.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/packs/pack.h"
#include "engine/content.h"

TEST(ContentPacks, HoldTheGamesOfTheirCategories) {
    const auto menus = nlohmann::json::parse(readContent("json/android.json").value());
    int games = 0;
    for (auto& category : menus.at("data")) {
        std::string name = category.at("asseteBundleName");
        if (name.empty()) continue;
        Pack pack(contentFolder() / "packs" / (name + ".pack"));
        for (const std::string game : category.at("allGames")) {
            EXPECT_TRUE(pack.has(sceneFile(game))) << game << " in " << name;
            games++;
        }
    }
    EXPECT_GT(games, 0);
    EXPECT_TRUE(Pack(contentFolder() / "packs/cars.pack").has("sounds/loops/hair-dryer.ogg")) << "and what they sound like";
}
