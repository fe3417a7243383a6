#include <algorithm>
#include <atomic>
#include <iostream>
#include <mutex>
#include <set>

#include "engine/content.h"
#include "engine/picture.h"
#include "engine/picture_name.h"
#include "engine/scene_reader.h"
#include "tools/workshop/built_folder.h"
#include "tools/workshop/command.h"
#include "tools/workshop/figures/content.h"
#include "tools/workshop/menus/menus.h"
#include "tools/workshop/packs/packs.h"
#include "tools/workshop/parallel.h"
#include "tools/workshop/pictures/drawing.h"
#include "tools/workshop/pictures/figure.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/named.h"
#include "tools/workshop/postcards/postcards.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* textFiles[] = {"palette.txt", "layers.txt", "LICENCES.md"};

/// What that page names and has to go along with it. Each font has its own beside it.
constexpr std::pair<const char*, const char*> licences[] = {
    {"/usr/share/doc/fluid-soundfont-gm/copyright", "licences/sound-font.txt"},
    {"/usr/share/doc/festvox-us-slt-hts/copyright", "licences/english-voice.txt"},
    {"/usr/share/common-licenses/Apache-2.0", "licences/drawings.txt"}};

void runCommand(std::string_view name, const Words& words) {
    for (auto command : Command::all())
        if (command->name == name) command->run(words);
}

void copyFolder(const fs::path& from, const fs::path& to, const std::function<bool(const std::string& file)>& isWanted) {
    BuiltFolder built(to);
    for (auto& file : fs::recursive_directory_iterator(from))
        if (file.is_regular_file() && isWanted(file.path().filename().string()))
            built.write(file.path().lexically_relative(from), readText(file.path()));
    built.removeOthers();
}

/// Those that others consist of come last: what their buttons call may stand in the whole.
std::vector<std::string> templatesFromTheWhole() {
    std::string texts;
    for (auto& file : contentBelow("scenes")) texts += readContent(file).value_or("");
    auto names = allTemplateNames();
    std::ranges::stable_partition(names, [&](auto& name) { return texts.find("\"" + name + "\"") == texts.npos; });
    return names;
}

/// Prepares the cast and builds the objects of every scene and template once: that finds each wrong name, and tells which
/// pictures they show.
int checkScenes() {
    int mistakes = 0;
    SceneMistakes listener([&](const std::string& mistake) {
        std::cerr << mistake << "\n";
        mistakes++;
    });
    figures::prepareCast();
    try {
        for (auto& name : allSceneNames()) checkScene(name);
        for (auto& name : templatesFromTheWhole()) objectTemplate(name);
    } catch (const std::exception&) {
        if (!mistakes) throw;  // else it follows from one of them
    }
    return mistakes;
}

/// All that scenes and code show, and buttons also pressed and switched off.
std::vector<std::string> neededPictures() {
    for (auto folder : sceneFolders) readCode(folder);
    std::set<std::string> all;
    for (auto& name : namedPictures()) all.insert(name);
    for (auto& [_, pictures] : picturesNamed()) all.insert(pictures.begin(), pictures.end());
    std::vector<std::string> names(all.begin(), all.end());
    for (size_t i = 0, count = names.size(); i < count; i++)
        for (std::string_view state : {"/down", "/off"}) {
            std::string name = names[i];
            size_t end = std::min(name.find(' '), name.size());
            if (pictures::library().drawings.find(name.substr(0, end) + std::string(state)))
                names.push_back(name.insert(end, state));
        }
    return names;
}

/// Those that nobody shows any more would only take room.
void removeOtherPictures(const fs::path& folder, const std::vector<std::string>& names) {
    std::set<std::string> files;
    for (auto& name : names) files.insert(pictureFile(name));
    for (auto& old : fs::directory_iterator(folder))
        if (!files.contains(old.path().filename())) fs::remove(old);
}

int drawPictures(const fs::path& folder, const std::vector<std::string>& names) {
    fs::create_directories(folder);
    std::atomic<int> mistakes = 0;
    std::mutex output;
    inParallel(names.size(), [&](size_t i) {
        try {
            pictures::drawInto(folder, names[i]);
        } catch (const std::exception& failure) {
            std::lock_guard guard(output);
            auto places = placesNaming(names[i]);
            if (places.empty()) places = {names[i]};
            for (auto& place : places) std::cerr << place << ": " << failure.what() << "\n";
            mistakes++;
        }
    });
    return mistakes;
}

void prepareContent(const fs::path& out) {
    BuiltFolder built(out);
    for (auto file : textFiles) built.write(file, readText(projectFolder() / "content" / file));
    for (auto& [from, to] : licences) built.write(to, readText(from));
    copyFolder(projectFolder() / "content/json", out / "json", [](auto&) { return true; });
    for (auto folder : sceneFolders)
        copyFolder(projectFolder() / folder, out / "scenes" / folder,
                   [](auto& file) { return file.ends_with(".xml") || file.ends_with(".movements.txt"); });
    setContentFolder(out);
    runCommand("texts", {(out / "localization").string()});
    runCommand("fonts", {(out / "fonts").string()});
    runCommand("sounds", {(out / "sounds").string()});
    figures::copyTexts(out);
    pictures::checkCast();  // whose mistakes would be told again for each game
    int mistakes = writeMenus(out);
    mistakes += writePostcards(out);
    mistakes += checkScenes();
    auto pictures = neededPictures();
    mistakes += drawPictures(out / "pictures", pictures);
    if (mistakes)
        throw std::runtime_error(std::to_string(mistakes) + (mistakes == 1 ? " mistake" : " mistakes") + " in the content");
    // Only now is it known what nobody needs: a mistake can hide what stands behind it.
    figures::writePrepared(out);
    removeOtherPictures(out / "pictures", pictures);
    writePacks(out);
}

const Command contentCommand("content", "FOLDER", "prepares all that the app loads, and names every mistake in it",
                             [](const Words& words) {
                                 if (words.size() != 1) throw WrongWords();
                                 prepareContent(fs::absolute(words[0]));
                             });

}  // namespace
