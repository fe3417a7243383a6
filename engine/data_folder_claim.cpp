#include "engine/data_folder_claim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <ctime>
#include <thread>

#include "engine/files.h"

namespace {

int claimed = -1;

std::filesystem::path file() { return dataFolder() / "in-use"; }

Claimant claimant() {
    constexpr time_t beginning = 3;  // seconds
    struct stat about {};
    if (stat(file().c_str(), &about) != 0) return Claimant::ends;
    if (about.st_size > 0) return Claimant::ends;
    return std::time(nullptr) - about.st_mtime < beginning ? Claimant::begins : Claimant::runs;
}

}  // namespace

bool canKeepAnything() { return access(dataFolder().c_str(), W_OK) == 0; }

bool claimDataFolder() {
    std::error_code error;
    std::filesystem::create_directories(dataFolder(), error);
    int handle = open(file().c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (handle < 0) return true;  // nothing can be written there at all
    if (flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) {
        claimed = handle;
        if (ftruncate(handle, 0) == 0) futimens(handle, nullptr);
        return true;
    }
    close(handle);
    return false;
}

/// What the file holds says so, and its time when the program has begun.
void announceEndOfClaim() {
    if (claimed < 0) return;
    [[maybe_unused]] auto written = write(claimed, "ends", 4);  // on a full disk the next one only waits less
}

Claimant claimDataFolderInTime() {
    using namespace std::chrono_literals;
    constexpr int patience = 100, aMoment = 10;  // tries
    Claimant other = Claimant::none;
    for (int tries = 0; tries < patience; tries++) {
        if (claimDataFolder()) return Claimant::none;
        Claimant now = claimant();
        bool hasJustBegun = other == Claimant::begins && now == Claimant::runs;
        if (!hasJustBegun) other = now;
        if (tries >= aMoment && now != Claimant::ends) break;
        std::this_thread::sleep_for(100ms);
    }
    return other;
}
