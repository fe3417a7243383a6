#include "tools/workshop/project.h"

#include <fstream>

#include "engine/lines.h"

namespace fs = std::filesystem;

namespace {

fs::path upwardsFrom(fs::path folder) {
    for (; folder.has_relative_path(); folder = folder.parent_path())
        if (fs::exists(folder / "content/palette.txt") && fs::exists(folder / "package.json")) return folder;
    return {};
}

}  // namespace

const fs::path& projectFolder() {
    static const fs::path folder = [] {
        std::error_code none;
        auto found = upwardsFrom(fs::current_path());
        if (found.empty()) found = upwardsFrom(fs::read_symlink("/proc/self/exe", none).parent_path());
        if (found.empty()) throw ContentError("this is no folder of the project");
        return found;
    }();
    return folder;
}

std::string readText(const fs::path& file) {
    std::error_code error;
    std::string text(fs::is_regular_file(file, error) ? fs::file_size(file, error) : 0, 0);
    if (error || !std::ifstream(file, std::ios::binary).read(text.data(), text.size()))
        throw ContentError(file.string() + " cannot be read");
    return text;
}
