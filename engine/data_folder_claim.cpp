#include "engine/data_folder_claim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/files.h"

bool claimDataFolder() {
    std::error_code error;
    std::filesystem::create_directories(dataFolder(), error);
    int handle = open((dataFolder() / "in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (handle < 0) return true;  // nothing can be written there at all
    if (flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
    close(handle);
    return false;
}
