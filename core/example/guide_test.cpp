#include <gtest/gtest.h>

#include "tools/workshop/project.h"

/// Newcomers copy what the guides show.
TEST(Examples, StandInTheGuidesAsTheyAre) {
    struct Case {
        const char *guide, *section, *folder;
        int quotes;
    };
    for (auto& [guideName, section, folder, quotes] :
         {Case{"engine/README.md", "## A whole game", "core/example/apple_baskets", 5},
          Case{"world/README.md", "## A whole world", "world/example/picnic", 6},
          Case{"petcare/README.md", "## A whole room", "petcare/example/flower_room", 2}}) {
        std::string guide = readText(projectFolder() / guideName), files;
        for (auto& file : std::filesystem::directory_iterator(projectFolder() / folder)) files += readText(file);
        size_t start = guide.find(section), end = guide.find("\n## ", start);
        int found = 0;
        while ((start = guide.find("\n```", start)) < end) {
            size_t first = guide.find('\n', start + 1) + 1, last = guide.find("```", first);
            std::string quote = guide.substr(first, last - first);
            EXPECT_NE(files.find(quote), files.npos) << quote;
            found++;
            start = last;
        }
        EXPECT_EQ(found, quotes) << guideName;
    }
}
