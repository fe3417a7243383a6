#pragma once
#include <sys/types.h>

#include <cstddef>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

/// A program that reads what it is given while it runs. What it says lies in `said` in its folder.
class Pipe {
public:
    /// None of the words is read by a shell.
    Pipe(const std::vector<std::string>& words, const std::filesystem::path& folder);
    ~Pipe();
    Pipe(const Pipe&) = delete;

    void write(std::span<const std::byte> bytes);
    /// Waits for its end; one that failed throws, with the last lines it said.
    void finish();

private:
    std::string name;
    std::filesystem::path said;
    int end = -1;
    pid_t process = 0;
};
