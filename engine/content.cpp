#include "engine/content.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include "engine/log.h"
#include "engine/picture_store.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view sceneFolder = "scenes/", templateEnding = ".template.xml";

fs::path folder;
std::vector<std::shared_ptr<const ContentSource>> added;
std::mutex adding;  ///< held by who changes these two, or reads them on any thread
uint32_t edition = 1;

fs::path inFolder(const std::string& path) {
    std::lock_guard guard(adding);
    return contentFolder() / path;
}
bool isInFolder(const std::string& path) {
    std::error_code error;
    return fs::exists(inFolder(path), error);
}

std::map<std::string, std::string> scenes;
std::vector<std::string> templates;
uint32_t listed = 0;

void list() {
    if (listed == edition) return;
    listed = edition;
    scenes.clear();
    templates.clear();
    for (auto& file : contentBelow("scenes")) {
        std::string path = file.substr(sceneFolder.size());
        if (path.ends_with(templateEnding))
            templates.push_back(path.substr(0, path.size() - templateEnding.size()));
        else if (path.ends_with(".xml")) {
            auto [scene, isNew] = scenes.emplace(fs::path(path).stem().string(), file);
            if (isNew) continue;
            log(path + ":1: there is another scene called " + scene->first);
            // What was added never takes the place of what the app has itself.
            if (!isInFolder(scene->second) && isInFolder(file)) scene->second = file;
        }
    }
}

std::shared_ptr<const ContentSource> sourceOf(const std::string& path) {
    std::lock_guard guard(adding);
    for (auto source = added.rbegin(); source != added.rend(); ++source)
        if ((*source)->has(path)) return *source;
    return nullptr;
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
    pictures::finishReading();  // what is on its way lies in the former folder
    std::lock_guard guard(adding);
    folder = std::move(to);
    added.clear();
    edition++;
}

void addContent(std::shared_ptr<const ContentSource> source) {
    std::lock_guard guard(adding);
    if (std::ranges::find(added, source) != added.end()) return;
    added.push_back(std::move(source));
    edition++;
}

uint32_t contentEdition() { return edition; }

bool contentExists(const std::string& path) { return isInFolder(path) || sourceOf(path); }

std::unique_ptr<std::istream> openContent(const std::string& path) {
    if (auto file = std::make_unique<std::ifstream>(inFolder(path), std::ios::binary); file->is_open()) return file;
    try {
        if (auto source = sourceOf(path)) return std::make_unique<std::istringstream>(source->read(path));
    } catch (const std::exception& failure) {
        log(path + ": " + failure.what());
    }
    return nullptr;
}

std::optional<std::string> readContent(const std::string& path) {
    auto in = openContent(path);
    if (!in) return {};
    std::ostringstream text;
    text << in->rdbuf();
    return std::move(text).str();
}

std::vector<std::string> contentBelow(const std::string& below) {
    std::set<std::string> files;
    std::error_code error;
    for (auto it = fs::recursive_directory_iterator(contentFolder() / below, error);
         !error && it != fs::recursive_directory_iterator(); it.increment(error))
        if (it->is_regular_file()) files.insert(it->path().lexically_relative(contentFolder()).generic_string());
    std::lock_guard guard(adding);
    for (auto& source : added)
        for (auto& name : source->names())
            if (name.starts_with(below + "/")) files.insert(name);
    return {files.begin(), files.end()};
}

// ---- Scenes

std::string sceneFile(const std::string& name) {
    list();
    auto found = scenes.find(name);
    return found == scenes.end() ? "" : found->second;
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

std::string templateFile(const std::string& path) {
    std::string file = std::string(sceneFolder) + path + std::string(templateEnding);
    return path.find("..") == path.npos && contentExists(file) ? file : "";
}
