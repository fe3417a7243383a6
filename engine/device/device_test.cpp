/*
 * Runs the id and the photo dialog against a data folder made for the test, with a shell script in
 * the place of the real dialog.
 */
#include "engine/device/device.h"

#include <gtest/gtest.h>
#include <signal.h>

#include "engine/device/photos.h"
#include "engine/settings.h"
#include "engine/test_folder.h"

/// An account that is open on a device can be opened there again.
TEST(Device, KeepsItsIdThoughItsSettingsWereLost) {
    if (!std::filesystem::exists("/etc/machine-id")) GTEST_SKIP() << "this machine has no number of its own";
    TestFolder folder;
    std::string id = device::id();
    EXPECT_EQ(id.size(), 32u);
    settings.remove("deviceId");
    EXPECT_EQ(device::id(), id);
    // The folder's path goes into the hash beside the machine's number, so another folder makes
    // another id.
    setDataFolder(folder / "of another user");
    EXPECT_NE(device::id(), id);
}

/// The first one may lie behind the app.
TEST(Device, EachRequestForAPhotoOpensADialogOfItsOwn) {
    TestFolder folder;
    auto dialog = folder / "zenity", opened = folder / "opened";
    // `exec` keeps the shell's process number, so the one written is that of the program that goes
    // on sleeping.
    writeFile(dialog, "#!/bin/sh\necho $$ >'" + opened.string() + "'\nexec sleep 60\n");
    std::filesystem::permissions(dialog, std::filesystem::perms::owner_all);
    std::string usual = getenv("PATH");
    setenv("PATH", (folder.path.string() + ":" + usual).c_str(), 1);
    std::vector<pid_t> dialogs;
    for (int i = 0; i < 2; i++) {
        std::filesystem::remove(opened);
        ASSERT_TRUE(choosePhoto([](auto) {}));
        for (int tries = 0; tries < 500 && readFile(opened).value_or("").empty(); tries++) usleep(10000);
        dialogs.push_back(std::stoi(readFile(opened).value_or("0")));
        ASSERT_GT(dialogs[i], 0);
    }
    setenv("PATH", usual.c_str(), 1);
    // Signal 0 only asks whether the process is there. The second request has ended the first
    // dialog and waited for it.
    EXPECT_NE(kill(dialogs[0], 0), 0) << "it is still open";
    EXPECT_EQ(kill(dialogs[1], SIGTERM), 0);
}
