/*
 * Runs programs without a shell and lends out temporary folders. Input and output pass through
 * files in the folder instead of pipes, so a full pipe cannot block either side and the output can
 * still be read after a failure. Programs that run at the same time need folders of their own,
 * since these two files are overwritten.
 */
#include "tools/workshop/sounds/run.h"

#include <fcntl.h>
#include <spawn.h>
#include <stdlib.h>
#include <sys/wait.h>

#include <fstream>
#include <stdexcept>

#include "tools/workshop/project.h"

namespace fs = std::filesystem;

void runProgram(const std::vector<std::string>& words, const fs::path& folder, const std::string& input) {
    fs::path from = folder / "input", to = folder / "output";
    std::ofstream(from) << input;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, 0, from.c_str(), O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&actions, 1, to.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&actions, 1, 2);
    // Actions are carried out in order: the files are opened before the change of folder, so a
    // relative folder still works.
    posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    pid_t process = 0;
    int error = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ), status = 0;
    posix_spawn_file_actions_destroy(&actions);
    if (error) throw std::runtime_error(words[0] + " cannot be started: is it installed?");
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    if (status == 0) return;
    std::string said = readText(to);
    // Keeps the last 500 characters; min stops the unsigned difference from wrapping.
    throw std::runtime_error(words[0] + " failed: " + said.substr(said.size() - std::min<size_t>(said.size(), 500)));
}

WorkFolder::WorkFolder() {
    std::string name = (fs::temp_directory_path() / "workshop-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for temporary files");
    // mkdtemp has replaced the X's in name itself.
    path = name;
}
WorkFolder::~WorkFolder() {
    std::error_code none;
    fs::remove_all(path, none);
}
