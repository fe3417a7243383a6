/*
 * Runs other programs, with a socket as their input and a file for what they say. The order is
 * constructor, any number of `write`, then `finish`, which sets `end` to -1 so that the destructor
 * has nothing left to do. `runProgram` does it all in one call.
 */
#include "tools/workshop/run.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <stdlib.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>
#include <utility>

#include "tools/workshop/project.h"

namespace fs = std::filesystem;

Program::Program(const std::vector<std::string>& words, const std::filesystem::path& folder)
    : name(words[0]), said(folder / "said") {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends)) throw std::runtime_error("there is no way to " + name);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The copy on 0 stays open in the program, while both original ends close on exec. If it
    // inherited our end, it would never see its input finish.
    posix_spawn_file_actions_adddup2(&actions, ends[0], 0);
    posix_spawn_file_actions_addopen(&actions, 1, said.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&actions, 1, 2);
    // Comes after the file is opened, as a relative `said` counts from our own folder.
    posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    int error = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // With our copy of its end closed, `send` fails once the program is gone.
    close(ends[0]);
    end = ends[1];
    if (!error) return;
    close(end);
    throw std::runtime_error(name + " cannot be started: is it installed?");
}

Program::~Program() {
    if (end < 0) return;
    // Only reached without `finish`, as after an exception; the wait leaves no zombie behind.
    kill(process, SIGTERM);
    close(end);
    waitpid(process, nullptr, 0);
}

void Program::write(std::span<const std::byte> bytes) {
    while (!bytes.empty()) {
        // Without the flag a program that has ended would kill us by SIGPIPE. `send` may take only
        // a part, so the rest goes round again.
        ssize_t sent = send(end, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent < 0 && errno == EINTR) continue;
        if (sent < 0) {  // it has ended before its time
            // Throws by itself if the program failed, with what it said; the error below is for
            // one that ended well but too early.
            finish();
            throw std::runtime_error(name + " did not read to the end");
        }
        bytes = bytes.subspan(static_cast<size_t>(sent));
    }
}

void Program::finish() {
    // Closing is what tells the program that its input is over. Waiting first could leave both
    // waiting for ever.
    close(std::exchange(end, -1));
    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    if (status == 0) return;
    std::string last = readText(said);
    // At most the last 500 bytes: of 1200 it starts at 700, a shorter text is given whole.
    throw std::runtime_error(name + " failed: " + last.substr(last.size() - std::min<size_t>(last.size(), 500)));
}

void runProgram(const std::vector<std::string>& words, const fs::path& folder, const std::string& input) {
    Program program(words, folder);
    program.write(std::as_bytes(std::span(input)));
    program.finish();
}

WorkFolder::WorkFolder() {
    std::string name = (fs::temp_directory_path() / "workshop-XXXXXX").string();
    // `mkdtemp` writes the real name over the X's, so `path` is set only afterwards.
    if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for temporary files");
    path = name;
}
WorkFolder::~WorkFolder() {
    // Takes the error instead of a throw, which would end the program in a destructor.
    std::error_code none;
    fs::remove_all(path, none);
}
