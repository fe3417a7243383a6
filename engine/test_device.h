#pragma once
#include <map>

#include "engine/files.h"
#include "engine/game.h"

/// What a device keeps while the app is closed, for tests in which a child comes back on another day.
class TestDevice {
public:
    /// The app that runs now stores all it has to.
    void close() {
        game::pause(true);
        losePower();
    }
    /// Nobody tells the app: what is on the disk is all there is.
    void losePower() {
        finishWriting();
        files.clear();
        for (auto& entry : std::filesystem::recursive_directory_iterator(dataFolder()))
            if (entry.is_regular_file()) files[entry.path().lexically_relative(dataFolder())] = readFile(entry.path()).value();
    }
    /// Before the next one begins.
    void open() const {
        for (auto& [name, content] : files) writeFile(dataFolder() / name, content);
    }

    std::map<std::filesystem::path, std::string> files;
};
