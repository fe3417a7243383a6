#include "tools/workshop/built_folder.h"

#include <gtest/gtest.h>

#include "engine/files.h"
#include "engine/test_folder.h"

TEST(BuiltFolder, HoldsOnlyWhatWasWrittenThisTimeAndLeavesEqualFilesAlone) {
    namespace fs = std::filesystem;
    TestFolder folder;
    for (auto file : {"cast/crow.txt", "cast/birds/hen.txt", "other.txt"}) writeFile(folder / file, "as before");
    auto before = fs::file_time_type::clock::now() - std::chrono::hours(1);
    fs::last_write_time(folder / "cast/crow.txt", before);

    BuiltFolder built(folder.path);
    built.write("cast/crow.txt", "as before");
    built.write("cast/cat.txt", "new");
    built.removeOthers("cast");
    EXPECT_EQ(fs::last_write_time(folder / "cast/crow.txt"), before);
    EXPECT_EQ(readFile(folder / "cast/cat.txt"), "new");
    EXPECT_FALSE(fs::exists(folder / "cast/birds/hen.txt"));
    EXPECT_TRUE(fs::exists(folder / "other.txt"));
    built.removeOthers();
    EXPECT_FALSE(fs::exists(folder / "other.txt"));
    EXPECT_TRUE(fs::exists(folder / "cast/crow.txt"));
    EXPECT_THROW(built.write("cast", "a folder stands there"), std::runtime_error);
}
