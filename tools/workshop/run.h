#pragma once
#include <sys/types.h>

#include <cstddef>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

/// A program that reads what it is given while it runs. What it says lies in `said` in its folder.
class Program {
public:
    /// None of the words is read by a shell.
    Program(const std::vector<std::string>& words, const std::filesystem::path& folder);
    ~Program();
    Program(const Program&) = delete;

    void write(std::span<const std::byte> bytes);
    /// Waits for its end; one that failed throws, with the last lines it said.
    void finish();

private:
    std::string name;
    std::filesystem::path said;
    int end = -1;
    pid_t process = 0;
};

/// Runs a program in a folder and waits for its end; none of the words is read by a shell. One that fails throws, with
/// the last lines it said.
void runProgram(const std::vector<std::string>& words, const std::filesystem::path& folder, const std::string& input = "");

/// A folder that is gone when nobody needs it any more.
class WorkFolder {
public:
    WorkFolder();
    ~WorkFolder();
    WorkFolder(const WorkFolder&) = delete;
    std::filesystem::path operator/(const std::string& name) const { return path / name; }
    std::filesystem::path path;
};
