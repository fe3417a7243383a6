/*
 * Makes the packs in two forms from one list of bundles. `writePacks` sorts scenes, pictures and
 * sounds into packs by the folder they belong to and writes the names alone beside the content.
 * The `packs` command reads the names back from those packs and writes them again with the real
 * files, so it needs `writePacks` to have run before.
 */
#include "tools/workshop/packs/packs.h"

#include <map>
#include <nlohmann/json.hpp>

#include "core/packs/game_packs.h"
#include "core/packs/reward_packs.h"
#include "engine/content.h"
#include "engine/game.h"
#include "engine/lines.h"
#include "engine/picture_name.h"
#include "tools/workshop/command.h"
#include "tools/workshop/packs/nesting.h"
#include "tools/workshop/pictures/named.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/catalogue.h"

namespace fs = std::filesystem;

namespace {

struct ServerPack {
    PackVersion bundle;
    fs::path place;  ///< on the server
};
/// All packs that the app knows, in the versions that it wants.
std::vector<ServerPack> allPacks() {
    std::vector<ServerPack> packs;
    auto managers = objectTemplate("core/managers");
    auto add = [&](const std::vector<PackVersion>& bundles, const fs::path& folder) {
        // Joining a path to an absolute one drops the left side, so the root goes here; otherwise
        // `words[0] / place` would leave the folder that was asked for.
        for (auto& bundle : bundles) packs.push_back({bundle, folder.relative_path() / bundle.name});
    };
    add(managers->get<GamePacks>()->bundlePaths, GamePacks::folder);
    add(managers->get<RewardPacks>()->packs(), RewardPacks::folder);
    return packs;
}

/// The pack that each folder lies in. A folder in it can lie in another one.
std::map<std::string, std::string> packsOfFolders() {
    std::map<std::string, std::string> packs;
    for (auto& line : readLines(readText(projectFolder() / "content/packs.txt")))
        for (auto& [folder, _] : line.options) packs[folder] = line.name;
    // The games come second, so for the same folder their category wins over packs.txt. A category
    // without a bundle name enters an empty one, which keeps the folder out of all packs.
    const auto menus = nlohmann::json::parse(readText(projectFolder() / "content/json/android.json"));
    for (auto& category : menus.at("data"))
        for (const std::string game : category.at("allGames"))
            if (auto file = sceneFile(game); !file.empty())
                packs[fs::path(file).parent_path().lexically_relative("scenes").generic_string()] =
                    category.at("asseteBundleName");
    return packs;
}

// The nearest folder decides: for `a/b/c.xml` it looks up `a/b`, then `a`. An empty name found on
// the way also ends the search, even if a folder further up has a pack. The path has to be
// relative, because the parent of a root is that root again and the loop would not end.
std::string packOf(fs::path file, const std::map<std::string, std::string>& folders) {
    while (file.has_parent_path()) {
        file = file.parent_path();
        if (auto found = folders.find(file.generic_string()); found != folders.end()) return found->second;
    }
    return "";
}

const Command packsCommand("packs", "FOLDER", "puts all content packs into a folder as they lie on the content server",
                           [](const Words& words) {
                               if (words.size() != 1) throw WrongWords();
                               for (auto& [bundle, place] : allPacks()) {
                                   fs::path to = words[0] / place;
                                   fs::create_directories(to.parent_path());
                                   std::map<std::string, fs::path> contents;
                                   for (auto& name : Pack(contentFolder() / "packs" / (bundle.name + ".pack")).names()) {
                                       // This comes before `writePack`, so a scene that nests too
                                       // deeply stops the command before its pack is written.
                                       if (name.ends_with(".xml")) checkNesting(name);
                                       contents[name] = contentFolder() / name;
                                   }
                                   writePack(to, bundle, contents);
                               }
                           });

}  // namespace

void writePacks(const fs::path& content) {
    auto folders = packsOfFolders();
    std::map<std::string, std::map<std::string, fs::path>> contents;
    // The mere lookup creates the entry, with an empty path as its value: the pack lists the name
    // and has no file to copy. A path added twice stays one entry.
    auto add = [&](const std::string& pack, const std::string& path) { contents[pack][path]; };
    // The keys of `folders` don't begin with `scenes/`, so that part is cut off for the lookup,
    // while the pack keeps the full path.
    for (auto& file : contentBelow("scenes"))
        if (std::string pack = packOf(file.substr(file.find('/') + 1), folders); !pack.empty()) add(pack, file);
    for (auto& [file, pictures] : picturesNamed()) {
        std::string pack = packOf(file, folders);
        if (pack.empty()) continue;
        for (auto& picture : pictures)
            for (auto state : {"", "/down", "/off"}) {
                // The state goes before the first space or, without one, at the end: `car red`
                // becomes `car/down red`, and `car` becomes `car/down`. Few pictures have all
                // states, hence the check that the file exists.
                std::string name = picture,
                            path = "pictures/" + pictureFile(name.insert(std::min(name.find(' '), name.size()), state));
                if (contentExists(path)) add(pack, path);
            }
    }
    for (auto& sound : allSounds(projectFolder()))
        if (std::string pack = packOf(sound.file, folders); !pack.empty()) add(pack, "sounds/" + sound.name + ".ogg");
    fs::create_directories(content / "packs");
    // A bundle that nothing was sorted into still gets its pack, an empty one.
    for (auto& [bundle, _] : allPacks()) writePack(content / "packs" / (bundle.name + ".pack"), bundle, contents[bundle.name]);
}
