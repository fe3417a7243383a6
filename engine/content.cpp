#include "engine/content.h"

#include <SDL.h>

#include <cstdlib>
#include <map>

#include "engine/log.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view templateEnding = ".template.xml";

fs::path folder;
std::map<std::string, fs::path> scenes;
std::vector<std::string> templates;
bool isListed = false;

void list() {
    if (isListed) return;
    isListed = true;
    std::error_code error;
    for (auto it = fs::recursive_directory_iterator(contentFolder() / "scenes", error);
         !error && it != fs::recursive_directory_iterator(); it.increment(error)) {
        std::string path = it->path().lexically_relative(contentFolder() / "scenes").generic_string();
        if (path.ends_with(templateEnding))
            templates.push_back(path.substr(0, path.size() - templateEnding.size()));
        else if (path.ends_with(".xml") && !scenes.emplace(it->path().stem().string(), it->path()).second)
            log(path + ":1: there is another scene called " + it->path().stem().string());
    }
}

}  // namespace

const fs::path& contentFolder() {
    if (folder.empty()) {
        const char* given = std::getenv("APP_CONTENT");
        char* base = given ? nullptr : SDL_GetBasePath();
        folder = given ? fs::path(given) : fs::path(base ? base : "") / "content";
        SDL_free(base);
    }
    return folder;
}

void setContentFolder(fs::path to) {
    folder = std::move(to);
    scenes.clear();
    templates.clear();
    isListed = false;
}

fs::path sceneFile(const std::string& name) {
    list();
    auto found = scenes.find(name);
    return found == scenes.end() ? fs::path() : found->second;
}

std::vector<std::string> allSceneNames() {
    list();
    std::vector<std::string> names;
    for (auto& [name, file] : scenes) names.push_back(name);
    return names;
}

std::vector<std::string> allTemplateNames() {
    list();
    return templates;
}

fs::path templateFile(const std::string& path) {
    if (path.find("..") != path.npos) return {};
    fs::path file = contentFolder() / "scenes" / (path + std::string(templateEnding));
    std::error_code error;
    return fs::exists(file, error) ? file : fs::path();
}
