/*
 * Checks that values of the global settings are found again after a restart, after a full disk and
 * after damage to the files. Each test first makes a `TestFolder`, in which the files then lie.
 * What counts is the disk: a restart is played by a second `Settings` with the same file name,
 * which knows nothing of what the first one holds in memory.
 */
#include "engine/settings.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>

#include "engine/game.h"
#include "engine/log.h"
#include "engine/protected_settings.h"
#include "engine/test_disk.h"
#include "engine/test_folder.h"
#include "engine/test_mutations.h"

namespace {

/// As if the app were started anew.
Settings afterRestart() {
    // Without this wait the new object could read the file before the last save has reached it.
    finishWriting();
    return Settings("settings.json", {.lastCopy = true});
}

}  // namespace

TEST(Settings, AreFoundAgainWithTheirKinds) {
    TestFolder folder;
    settings.set("count", -7);
    settings.set("volume", 0.1f);
    // A float without a fraction must not come back as an int, as `get` takes only the kind that
    // it is asked for.
    settings.set("whole", 2.f);
    settings.set("name", "Zoë \"\n\xff");  // the last byte is no text
    // Saved once before it is removed, so that the removal has to change a file that already holds
    // it.
    settings.set("gone", 1);
    settings.save();
    settings.remove("gone");
    settings.save();

    Settings again = afterRestart();
    EXPECT_EQ(again.get("count", 0), -7);
    EXPECT_EQ(again.get("volume", 0.f), 0.1f);
    EXPECT_EQ(again.get("whole", 0.f), 2.f);
    // A byte 0xff occurs nowhere in UTF-8, so it comes back as the replacement character, and the
    // rest of the name is kept.
    EXPECT_EQ(again.get("name", ""), "Zoë \"\n\uFFFD");
    EXPECT_FALSE(again.has("gone"));
    EXPECT_EQ(again.get("count", "none"), "none") << "another kind";
    EXPECT_EQ(again.get("missing", 5), 5);
}

TEST(Settings, AreSavedWithTheFrameAndBeforeTheAppSleeps) {
    TestFolder folder;
    settings.set("count", 1);
    game::step();
    EXPECT_EQ(afterRestart().get("count", 0), 1);
    settings.set("count", 2);
    game::pause(true);
    EXPECT_EQ(afterRestart().get("count", 0), 2);
    game::reset();
}

TEST(Settings, AreWrittenOnceThereIsRoomAgain) {
    TestFolder folder;
    protectedSettings->set("LOGINMAIL", "kim@example.org");
    protectedSettings->set("LOGINSESSION", "secret");
    finishWriting();
    setLogListener([](auto) {});
    {
        // Lasts to the end of the block; then there is room again, and the pause below writes what
        // is still unsaved.
        FullDisk disk(5);
        settings.set("count", 1);
        protectedSettings->remove("LOGINSESSION");
        game::step();
        finishWriting();
        EXPECT_FALSE(readFile(folder / "protected.json")) << "the app may end before there is room";
    }
    setLogListener({});
    EXPECT_FALSE(readFile(folder / "settings.json"));
    game::pause(true);
    EXPECT_EQ(afterRestart().get("count", 0), 1);
    EXPECT_EQ(readFile(folder / "protected.json")->find("secret"), std::string::npos) << "still signed in";
    game::reset();
}

TEST(Settings, SurviveAnyDamage) {
    TestFolder folder;
    setLogListener([](auto) {});
    settings.set("list", R"({"list":[{"name":"a","version":3}]})");
    settings.set("volume", 0.5f);
    settings.save();
    settings.set("count", 1);
    settings.save();
    finishWriting();
    std::string good = *readFile(folder / "settings.json");
    std::string last = *readFile(folder / "settings.json.last");
    forMutations(good, 1000, [&](const std::string& damaged) {
        std::filesystem::remove(folder / "settings.json");  // writing over it would wait for the disk
        std::ofstream(folder / "settings.json") << damaged;
        std::ofstream(folder / "settings.json.last") << last;
        Settings again = afterRestart();
        // The damage may have hit this very number, so what comes back is not checked.
        again.get("count", 0);
        again.set("after", 1);
        EXPECT_EQ(again.get("after", 0), 1);
    });
    std::ofstream(folder / "settings.json") << good.substr(0, good.size() / 2);
    EXPECT_EQ(afterRestart().get("volume", 0.f), 0.5f) << "from the last good copy";
    setLogListener({});
}

TEST(ProtectedSettings, CanBeReadByTheirOwnerOnly) {
    TestFolder folder;
    protectedSettings->set("LOGINSESSION", "secret");
    protectedSettings->set("LOGINMAIL", "kim@example.org");
    protectedSettings->remove("LOGINSESSION");
    finishWriting();
    EXPECT_EQ(protectedSettings->get("LOGINSESSION"), "");
    EXPECT_EQ(protectedSettings->get("LOGINMAIL"), "kim@example.org");
    // Goes through the whole folder, so a copy under another name would be found as well.
    for (auto& file : std::filesystem::directory_iterator(folder.path)) {
        struct stat about;
        ASSERT_EQ(stat(file.path().c_str(), &about), 0);
        // 0600 lets the owner read and write and gives group and others nothing.
        EXPECT_EQ(about.st_mode & 0777, 0600u) << file;
        EXPECT_EQ(readFile(file)->find("secret"), std::string::npos) << file;
    }
}

TEST(ProtectedSettings, LeaveNoTraceWhenTheyAreDamaged) {
    TestFolder folder;
    std::string logged;
    setLogListener([&](auto line) { logged += line; });
    // The text breaks off inside the value; not even a piece of it may reach the log.
    std::ofstream(folder / "protected.json") << R"({"LOGINSESSION": "SECRET-SESSION-4711)";
    EXPECT_EQ(protectedSettings->get("LOGINSESSION"), "");
    setLogListener({});
    EXPECT_EQ(logged, "Damaged file protected.json");
    EXPECT_TRUE(std::filesystem::is_empty(folder.path));
}
