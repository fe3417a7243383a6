#include "tools/workshop/pictures/named.h"

#include <algorithm>
#include <regex>
#include <span>
#include <sstream>

#include "engine/picture.h"
#include "engine/picture_name.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {
const bool isListening = (
    onPictureNamed = [](const std::string& file, const std::string& name) { picturesNamed()[file].insert(name); }, true);

void readCodeFile(const fs::path& path) {
    static const std::regex naming(R"(\bPicture(?: \w+)?[({]"([^"]+)\"[)}])");
    std::string text = readText(path), file = path.lexically_relative(projectFolder()).generic_string();
    for (std::sregex_iterator one(text.begin(), text.end(), naming), end; one != end; ++one)
        picturesNamed()[file].insert(canonicalName(one->str(1)));
}
}  // namespace

std::map<std::string, std::set<std::string>>& picturesNamed() {
    static std::map<std::string, std::set<std::string>> all;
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

std::vector<std::string> placesNaming(const std::string& picture) {
    std::vector<std::string> words, places;
    std::istringstream in(picture);
    for (std::string word; in >> word;) words.push_back(word);
    for (auto& [file, pictures] : picturesNamed()) {
        if (!pictures.contains(picture)) continue;
        std::error_code error;
        fs::path path = projectFolder() / file;
        std::string text = fs::exists(path, error) ? readText(path) : "";
        auto findLines = [&](std::span<const std::string> said) {
            std::istringstream in(text);
            size_t before = places.size();
            int number = 1;
            for (std::string line; std::getline(in, line); number++)
                if (std::ranges::all_of(said, [&](auto& word) { return line.find(word) != line.npos; }))
                    places.push_back(file + ":" + std::to_string(number));
            return places.size() > before;
        };
        // Scenery has its haze from the layer, and a size can be written in another way.
        if (!findLines(words) && !findLines(std::span(words).first(1))) places.push_back(file);
    }
    return places;
}
