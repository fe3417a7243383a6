#include "tools/workshop/texts/texts.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "core/localization/localized_texts.h"
#include "engine/lines.h"
#include "tools/workshop/command.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> sources() {
    std::vector<fs::path> files;
    for (auto folder : sourceFolders)
        if (fs::exists(projectFolder() / folder))
            for (auto& entry : fs::recursive_directory_iterator(projectFolder() / folder))
                if (entry.path().filename() == "texts.txt") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

const Command textsCommand("texts", "FOLDER", "makes the file of each language", [](const Words& words) {
    if (words.size() != 1) throw WrongWords();
    prepareTexts(words[0]);
});

}  // namespace

void prepareTexts(const fs::path& outFolder) {
    std::map<std::string_view, nlohmann::ordered_json> items;
    std::set<std::string> keys;
    for (auto& file : sources())
        for (auto& line : readLines(readText(file))) {
            if (!keys.insert(line.name).second)
                throw ContentError(file.string(), line.number, "the key \"" + line.name + "\" is there already");
            for (auto language : languageNames) {
                auto text = line.get(language, line.get("all", language == "english" ? line.name : ""));
                if (text.empty())
                    throw ContentError(file.string(), line.number,
                                       "\"" + line.name + "\" has no text in " + std::string(language));
                items[language].push_back({{"key", line.name}, {"value", text}});
            }
        }
    fs::create_directories(outFolder);
    for (auto& [language, texts] : items) {
        fs::path file = outFolder / (std::string(language) + ".json"), half = file.string() + ".new";
        std::ofstream(half, std::ios::binary) << nlohmann::ordered_json{{"items", texts}}.dump(1) << '\n';
        fs::rename(half, file);
    }
}
