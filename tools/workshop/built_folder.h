#pragma once
#include <filesystem>
#include <set>
#include <string>

/// A folder of the built content, which is written anew each time.
class BuiltFolder {
public:
    explicit BuiltFolder(std::filesystem::path path) : path(std::move(path)) {}
    /// An equal file is left alone, so that nobody takes it for new. One that cannot be written throws.
    void write(const std::filesystem::path& file, const std::string& text);
    /// Removes the files that only an earlier build wrote, in all of it or in one folder.
    void removeOthers(const std::filesystem::path& below = {}) const;

    const std::filesystem::path path;

private:
    std::set<std::filesystem::path> written;
};
