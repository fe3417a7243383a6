/*
 * Finds the project's folder by two files that lie in it, first upwards from the working folder,
 * then from the program, and reads whole files.
 */
#include "tools/workshop/project.h"

#include "engine/files.h"
#include "engine/lines.h"

namespace fs = std::filesystem;

namespace {

fs::path upwardsFrom(fs::path folder) {
    // Ends at the root, which is not looked at itself; an empty path ends at once.
    for (; folder.has_relative_path(); folder = folder.parent_path())
        if (fs::exists(folder / "content/palette.txt") && fs::exists(folder / "package.json")) return folder;
    return {};
}

}  // namespace

const fs::path& projectFolder() {
    // Searched once and then kept, even if the working folder changes; after a throw the next call
    // searches again.
    static const fs::path folder = [] {
        std::error_code none;
        auto found = upwardsFrom(fs::current_path());
        // If the link cannot be read, the path is empty and so nothing is found.
        if (found.empty()) found = upwardsFrom(fs::read_symlink("/proc/self/exe", none).parent_path());
        if (found.empty()) throw ContentError("this is no folder of the project");
        return found;
    }();
    return folder;
}

std::string readText(const fs::path& file) {
    auto text = readFile(file);
    if (!text) throw ContentError(file.string() + " cannot be read");
    return *std::move(text);
}
