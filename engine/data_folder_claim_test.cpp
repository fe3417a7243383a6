/*
 * Plays another program that holds the lock on the claim's file, and expects the late claimant to
 * hear `begins` once the word "ends" is gone and the file's time renewed, though the lock is still
 * held.
 */
#include "engine/data_folder_claim.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <thread>

#include "engine/test_folder.h"

TEST(DataFolderClaim, WhoComesSecondAfterTheAppHasEndedGivesWayToTheFirst) {
    using namespace std::chrono_literals;
    TestFolder folder;
    int other = open((folder / "in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    ASSERT_EQ(write(other, "ends", 4), 4);
    std::jthread follows([other] {
        std::this_thread::sleep_for(300ms);
        EXPECT_EQ(ftruncate(other, 0), 0);
        futimens(other, nullptr);
    });
    EXPECT_EQ(claimDataFolderInTime(), Claimant::begins);
    close(other);
}
