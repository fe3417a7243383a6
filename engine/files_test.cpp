/*
 * Tries saving, loading and claiming against killed processes, a full disk, damaged content and
 * rival apps. What must survive a kill runs inside `killAtRandomMoment`, which hands back the
 * number that was last reported from there. `FullDisk` leaves little room for as long as it is in
 * scope, so the braces around it decide which calls meet it. The log listener is shared by all
 * tests, so those that set one put back an empty one at the end.
 */
#include "engine/files.h"

#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <thread>

#include "engine/data_folder_claim.h"
#include "engine/log.h"
#include "engine/test_disk.h"
#include "engine/test_folder.h"
#include "engine/test_kill.h"

namespace fs = std::filesystem;

namespace {

/// Long enough to need several pages on the disk, and different everywhere.
std::string state(int number) {
    // For 12 it repeats "12 " 6667 times and gets 20,001 characters. Two numbers never share a
    // text, so a mixture of two saves equals neither.
    std::string text;
    while (text.size() < 20'000) text += std::to_string(number) + " ";
    return text;
}

std::string load(const fs::path& file) {
    // Stays empty if `loadFile` never calls back, so a missing file cannot pass for a state.
    std::string all;
    loadFile(file, [&](const std::string& content) { all = content; });
    return all;
}

}  // namespace

TEST(Files, HoldTheOldOrTheNewStateWheneverTheAppIsKilled) {
    for (Keeping keeping : {Keeping{}, Keeping{.lastCopy = true}}) {
        TestFolder folder;
        int reached = 0;
        for (int kill = 0; kill < 100; kill++) {
            // The loop inside has no end of its own; the kill ends it, in the middle of a save or
            // between two.
            int written = killAtRandomMoment([&](auto& report) {
                for (int number = reached + 1;; number++)
                    if (writeFile(folder / "state", state(number), keeping)) report(number);
            });
            ASSERT_GT(written, reached);
            ASSERT_TRUE(fs::exists(folder / "state")) << "after kill " << kill;
            std::string found = load(folder / "state");
            // The kill may fall after a save has taken its place but before it is reported. With 7
            // reported, both 7 and 8 are right, but nothing older and no mixture.
            ASSERT_TRUE(found == state(written) || found == state(written + 1)) << "after kill " << kill;
            // State 8 may be there already, so the next round begins with 9. Otherwise a file left
            // from this round could pass for one of the next.
            reached = written + 1;
        }
        // A hundred kills may each interrupt a save. If every one left a file under a new name,
        // the count would grow with them.
        int files = static_cast<int>(std::distance(fs::directory_iterator(folder.path), {}));
        EXPECT_LE(files, 3) << "killed saves pile up";
    }
}

TEST(Files, AFullDiskOrAForbiddenPlaceIsReportedAndLeavesTheOldFile) {
    TestFolder folder;
    std::string logged;
    setLogListener([&](auto line) { logged += line; });
    ASSERT_TRUE(writeFile(folder / "state", "old"));
    {
        // Half of what `state(1)` needs, so the write fails when a part of it may already be on
        // the disk.
        FullDisk disk(10'000);
        EXPECT_FALSE(writeFile(folder / "state", state(1), {.lastCopy = true}));
    }
    EXPECT_FALSE(writeFile(folder / "state" / "below a file", "new"));
    // The listener writes into a local string and must be gone before that is.
    setLogListener({});
    EXPECT_NE(logged.find("Cannot write state"), logged.npos) << logged;
    EXPECT_EQ(readFile(folder / "state"), "old");
    // Neither the half-written file nor a last copy from the failed save may stay behind.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), {}), 1);
}

TEST(Files, ADamagedFileIsPutAsideForTheLastGoodCopy) {
    TestFolder folder;
    auto loadGood = [&] {
        std::string good;
        loadFile(folder / "state", [&](const std::string& content) {
            // An exception from the reader is how `loadFile` learns that the content is no good.
            if (!content.starts_with("good")) throw std::runtime_error("rubbish");
            good = content;
        });
        return good;
    };
    EXPECT_EQ(loadGood(), "");
    writeFile(folder / "state", "good 1", {.lastCopy = true});
    writeFile(folder / "state", "good 2", {.lastCopy = true});
    // This save turns "good 2" into the last copy. Saving does not judge the content; that happens
    // at the next load.
    writeFile(folder / "state", "rubbish", {.lastCopy = true});
    EXPECT_EQ(loadGood(), "good 2");
    EXPECT_EQ(loadGood(), "good 2") << "the copy serves until the next save";
    EXPECT_EQ(readFile(folder / "state.damaged1"), "rubbish");

    // With the damaged file put aside, there was no good file in place to copy, so "good 2"
    // remains the last copy. The load at the end depends on that.
    writeFile(folder / "state", "good 3", {.lastCopy = true});
    EXPECT_EQ(loadGood(), "good 3");
    fs::remove(folder / "state");
    fs::create_directory(folder / "state");  // cannot be read at all
    EXPECT_EQ(loadGood(), "good 2");
}

TEST(Files, AFolderBelongsToOneAppAtATime) {
    TestFolder folder;
    // The claim is reported as 1 or 0. It must end with the process that made it, even if that is
    // killed before it can tidy up.
    int claimed = killAtRandomMoment([](auto& report) { report(claimDataFolder()); });
    EXPECT_EQ(claimed, 1);
    ASSERT_TRUE(claimDataFolder()) << "the first one has ended";
    EXPECT_EQ(killAtRandomMoment([](auto& report) { report(claimDataFolder()); }), 0);
}

TEST(Files, ANewStartIsRefusedOnlyByAnAppThatStays) {
    using namespace std::chrono_literals;
    TestFolder folder;
    auto claimOfOther = [&] {
        // Such a lock belongs to the opened file and not to the process. A second `open` in the
        // same process is therefore refused like another app, and closing the handle lets go of
        // the lock.
        int handle = open((folder / "in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        EXPECT_EQ(flock(handle, LOCK_EX | LOCK_NB), 0);
        return handle;
    };
    // The age of the file "in-use" decides the answer: a holder from just now is still beginning,
    // one from a minute ago is running.
    for (auto [age, expected] : {std::pair(0s, Claimant::begins), {60s, Claimant::runs}}) {
        int other = claimOfOther();
        fs::last_write_time(folder / "in-use", fs::file_time_type::clock::now() - age);
        EXPECT_EQ(claimDataFolderInTime(), expected);
        close(other);
    }
    int other = claimOfOther();
    // 300 ms is shorter than the claim is willing to wait, so it succeeds in the end. The thread
    // is joined when the test's scope ends, before the folder goes.
    std::jthread dies([other] {
        std::this_thread::sleep_for(300ms);  // the system still takes back its memory
        close(other);
    });
    EXPECT_EQ(claimDataFolderInTime(), Claimant::none);
}

TEST(Files, WrittenSoonComeInOrderAndAreReadAsTheyWillBe) {
    TestFolder folder;
    for (int number = 0; number < 50; number++) {
        writeFileSoon(folder / "first", state(number));
        writeFileSoon(folder / "second", state(number));
        // Nothing has been waited for here, so the read must know of the writes that are still to
        // come.
        EXPECT_EQ(readFile(folder / "first"), state(number));
    }
    finishWriting();
    EXPECT_EQ(readFile(folder / "second"), state(49));
    // The times may be equal where the clock of the file system is coarse.
    EXPECT_LE(fs::last_write_time(folder / "first"), fs::last_write_time(folder / "second"));

    // Takes long enough that the older content is normally not ready when "newer" is written. The
    // later call must win nevertheless.
    auto packSlowly = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return std::string("older");
    };
    writeFileSoon(folder / "first", packSlowly);
    writeFile(folder / "first", "newer");
    finishWriting();
    EXPECT_EQ(readFile(folder / "first"), "newer");
}

TEST(Files, WhatCannotBeMadeLeavesTheOldFile) {
    TestFolder folder;
    writeFile(folder / "picture", "old");
    setLogListener([](auto) {});
    // The content is made by a function that fails, so there is nothing to put in the old file's
    // place.
    writeFileSoon(folder / "picture", []() -> std::string { throw std::bad_alloc(); }, {.byChild = true});
    EXPECT_EQ(readFile(folder / "picture"), "old");
    setLogListener({});
    EXPECT_TRUE(hasLostWork());
    EXPECT_FALSE(hasLostWork()) << "it is told once";
}

TEST(Files, WhatWaitsForRoomIsReadAsIfItWereThereUntilSomethingNewerIs) {
    TestFolder folder;
    writeFile(folder / "car", "white");
    setLogListener([](auto) {});
    // One name that has a file already, one that has none, and one that is written at once instead
    // of soon.
    for (auto car : {"car", "new car", "town"}) {
        auto write = [&](const char* content) {
            if (car == std::string("town"))
                writeFile(folder / car, content, {.byChild = true});
            else
                writeFileSoon(folder / car, content, {.byChild = true});
        };
        {
            // Room for one byte, while "red" needs three.
            FullDisk disk(1);
            write("red");
            EXPECT_EQ(readFile(folder / car), "red");
            EXPECT_TRUE(fileExists(folder / car));
        }
        // There is room again, and "red" may still be waiting for it. It must not come after
        // "blue" and replace it.
        writeFile(folder / car, "blue");
        finishWriting();
        EXPECT_EQ(readFile(folder / car), "blue");
        {
            FullDisk disk(1);
            // Now the waiting content is followed by a removal, which has to drop it as well, or
            // the file would come back.
            write("green");
            EXPECT_TRUE(removeFile(folder / car));
        }
        finishWriting();
        EXPECT_FALSE(fileExists(folder / car)) << "it stays away";
    }
    setLogListener({});
}

TEST(Files, NamesFromOutsideLeadNowhereElse) {
    // Dots within a name lead nowhere; only a name that begins with one is refused.
    for (auto name : {"halloween_games", "Kim's picture.png", "Größe", "a..b"}) EXPECT_TRUE(isPlainFileName(name)) << name;
    for (auto name : {"", ".", "..", "../x", "a/b", "/etc", "a\\b", "c:x", ".hidden", "a\nb"})
        EXPECT_FALSE(isPlainFileName(name)) << name;
    // Common file systems allow 255 bytes for a name.
    EXPECT_FALSE(isPlainFileName(std::string(300, 'a')));
    // The length is given because the text would otherwise end at the zero and be the harmless
    // "a".
    EXPECT_FALSE(isPlainFileName(std::string_view("a\0b", 3)));

    EXPECT_EQ(pathInside("/data", "town/state.json"), fs::path("/data/town/state.json"));
    // The last one does not leave the folder but names the folder itself, which is no file inside
    // it.
    for (auto path : {"", "/etc/passwd", "../x", "town/../../x", "town/.."}) EXPECT_FALSE(pathInside("/data", path)) << path;
}
