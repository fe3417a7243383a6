#include "engine/device/device.h"

#include <gtest/gtest.h>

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
    setDataFolder(folder / "of another user");
    EXPECT_NE(device::id(), id);
}
