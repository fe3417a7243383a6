#pragma once
#include <filesystem>
#include <string>
#include <vector>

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
