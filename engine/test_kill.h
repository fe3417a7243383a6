#pragma once
#include <fcntl.h>
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <csignal>
#include <functional>
#include <random>

#include "engine/files.h"

/// Runs `work` in a process of its own and kills that at a random moment after it has reported a first number.
/// Returns the last number reported.
inline int killAtRandomMoment(const std::function<void(const std::function<void(int)>& report)>& work) {
    static std::mt19937 random(1);
    finishWriting();  // the new process has no other thread
    int ends[2];
    if (pipe(ends) != 0) return -1;
    pid_t child = fork();
    if (child == 0) {
        close(ends[0]);
        work([&](int number) { (void)!write(ends[1], &number, sizeof number); });
        for (;;) pause();
    }
    close(ends[1]);
    int last = -1, number;
    if (read(ends[0], &number, sizeof number) == sizeof number) last = number;
    timespec moment{0, static_cast<long>(random() % 3'000'000)};
    nanosleep(&moment, nullptr);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(ends[0], &number, sizeof number) == sizeof number) last = number;
    close(ends[0]);
    return last;
}
