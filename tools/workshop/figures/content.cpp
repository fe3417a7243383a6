#include "tools/workshop/figures/content.h"

#include <set>

#include "engine/puppet.h"
#include "engine/repertoire.h"
#include "engine/scene_reader.h"
#include "tools/workshop/built_folder.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace figures {

void copyTexts(const fs::path& content) {
    BuiltFolder parts(content / "parts"), cast(content / "cast");
    for (auto& entry : fs::directory_iterator(projectFolder() / "content/parts"))
        if (entry.path().extension() == ".txt") parts.write(entry.path().filename(), readText(entry.path()));
    // Figures of one game stand in a folder `cast` of that game.
    for (auto folder : sourceFolders)
        if (fs::exists(projectFolder() / folder))
            for (auto& entry : fs::recursive_directory_iterator(projectFolder() / folder))
                if (entry.path().parent_path().filename() == "cast" && entry.path().string().ends_with(".movements.txt"))
                    cast.write(entry.path().filename(), readText(entry.path()));
    parts.removeOthers();
    cast.removeOthers();
}

/// Nobody wants the states and poses yet, but making them tells what is wrong with them.
void prepareCast() {
    std::set<std::string> mistakes;  // figures share most of their movements, and with them what is wrong there
    {
        SceneMistakes listener([&](auto& mistake) { mistakes.insert(mistake); });
        for (auto& [name, _] : pictures::library().cast) {
            auto puppet = Puppet::named(name);
            auto& repertoire = Repertoire::of(puppet->movementTexts());
            for (auto& state : repertoire.names()) repertoire.find(state)->poses(puppet->skeleton());
        }
        Repertoire::of({"parts/things"}).names();
    }
    for (auto& mistake : mistakes) onSceneMistake(mistake);
}

void writePrepared(const fs::path& content) {
    BuiltFolder built(content);
    for (auto& [name, text] : preparedPuppets()) built.write(puppetFile(name), text);
    built.removeOthers("figures");
}

}  // namespace figures
