#include "tools/workshop/pictures/named.h"

#include <algorithm>
#include <regex>

#include "engine/picture.h"
#include "engine/picture_name.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {
const bool isListening =
    (onPictureNamed = [](const FieldReader& from, const std::string& name) { picturesNamed()[from.file()].emplace(name, from.place()); },
     true);

void readCodeFile(const fs::path& path) {
    static const std::regex naming(R"(\bPicture(?: \w+)?[({]"([^"]+)\"[)}])");
    std::string text = readText(path), file = path.lexically_relative(projectFolder()).generic_string();
    for (std::sregex_iterator one(text.begin(), text.end(), naming), end; one != end; ++one) {
        auto line = 1 + std::count(text.begin(), text.begin() + one->position(), '\n');
        picturesNamed()[file].emplace(canonicalName(one->str(1)), file + ":" + std::to_string(line));
    }
}
}  // namespace

std::map<std::string, std::map<std::string, std::string>>& picturesNamed() {
    static std::map<std::string, std::map<std::string, std::string>> all;
    return all;
}

void readCode(const std::string& folder) {
    std::error_code error;
    for (auto it = fs::recursive_directory_iterator(projectFolder() / folder, error);
         !error && it != fs::recursive_directory_iterator(); it.increment(error)) {
        std::string name = it->path().filename().string();
        if ((name.ends_with(".cpp") || name.ends_with(".h")) && !name.ends_with("_test.cpp")) readCodeFile(it->path());
    }
}

std::string placeNaming(const std::string& picture) {
    for (auto& [_, pictures] : picturesNamed())
        if (auto found = pictures.find(picture); found != pictures.end()) return found->second;
    return "";
}
