#pragma once
#include <sys/resource.h>

#include <csignal>

/// The process may write no file longer than this: the next write ends in the middle, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) : signalBefore(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit now{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &now);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, signalBefore);
    }

private:
    rlimit before;
    void (*signalBefore)(int);
};
