#include "tools/workshop/texts/texts.h"

#include <nlohmann/json.hpp>
#include <set>

#include "core/localization/localized_texts.h"
#include "engine/files.h"
#include "engine/lines.h"
#include "tools/workshop/command.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {

const Command textsCommand("texts", "FOLDER", "makes the file of each language", [](const Words& words) {
    if (words.size() != 1) throw WrongWords();
    prepareTexts(words[0]);
});

}  // namespace

void prepareTexts(const fs::path& outFolder) {
    fs::path file = projectFolder() / "content/localization/texts.txt";
    std::map<std::string_view, nlohmann::ordered_json> items;
    std::set<std::string> keys;
    for (auto& line : readLines(readText(file))) {
        if (!keys.insert(line.name).second)
            throw ContentError(file.string(), line.number, "the key \"" + line.name + "\" is there already");
        for (auto language : languageNames) {
            auto text = line.get(language, line.get("all", language == "english" ? line.name : ""));
            if (text.empty())
                throw ContentError(file.string(), line.number, "\"" + line.name + "\" has no text in " + std::string(language));
            items[language].push_back({{"key", line.name}, {"value", text}});
        }
    }
    for (auto& [language, texts] : items) {
        fs::path made = outFolder / (std::string(language) + ".json");
        if (!writeFile(made, nlohmann::ordered_json{{"items", texts}}.dump(1) + '\n'))
            throw std::runtime_error(made.string() + " could not be written");
    }
}
