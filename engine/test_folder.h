/*
 * Makes a new directory below the system's temporary one, sets it as the data folder, and removes
 * it with its content when the object goes.
 */
#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/files.h"

/// An empty data folder for one test; nothing of it stays.
class TestFolder {
public:
    TestFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "app-test-XXXXXX").string();
        // mkdtemp writes the real ending over the X's in `name` itself.
        path = mkdtemp(name.data()) ? name : throw std::filesystem::filesystem_error("no test folder", name, {});
        setDataFolder(path);
    }
    ~TestFolder() {
        setDataFolder({});
        std::filesystem::remove_all(path);
    }
    TestFolder(const TestFolder&) = delete;
    std::filesystem::path operator/(const std::string& name) const { return path / name; }

    std::filesystem::path path;
};
