#include "tools/workshop/built_folder.h"

#include <stdexcept>

#include "engine/files.h"

namespace fs = std::filesystem;

void BuiltFolder::write(const fs::path& file, const std::string& text) {
    fs::path whole = path / file;
    written.insert(whole);
    if (readFile(whole) != text && !writeFile(whole, text)) throw std::runtime_error(whole.string() + " could not be written");
}

void BuiltFolder::removeOthers(const fs::path& below) const {
    std::error_code missing;
    for (auto& file : fs::recursive_directory_iterator(path / below, missing))
        if (file.is_regular_file() && !written.contains(file.path())) fs::remove(file.path());
}
