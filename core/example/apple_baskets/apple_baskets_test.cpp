#include "core/example/apple_baskets/apple_baskets.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "tools/workshop/project.h"

namespace apple_baskets {

TEST(AppleBaskets, PlaysToItsReward) {
    Play game("AppleBaskets");
    while (auto apple = game.first<Apple>()) {
        auto baskets = game.all<Basket>();
        game.drag(apple, *std::ranges::find(baskets, apple->colour, [](auto& basket) { return basket->colour; }));
        game.waitFor([&] { return !apple; });
    }
    game.waitFor("MiniGame");
}

/// The engine's guide shows this game to newcomers, who copy it.
TEST(AppleBaskets, StandsInTheGuideAsItIs) {
    auto folder = projectFolder() / "core/example/apple_baskets";
    std::string guide = readText(projectFolder() / "engine/README.md"), files;
    for (auto& file : std::filesystem::directory_iterator(folder)) files += readText(file);
    size_t start = guide.find("## A whole game"), end = guide.find("\n## ", start);
    int quotes = 0;
    while ((start = guide.find("\n```", start)) < end) {
        size_t first = guide.find('\n', start + 1) + 1, last = guide.find("```", first);
        std::string quote = guide.substr(first, last - first);
        EXPECT_NE(files.find(quote), files.npos) << quote;
        quotes++;
        start = last;
    }
    EXPECT_EQ(quotes, 5);
}

}  // namespace apple_baskets
