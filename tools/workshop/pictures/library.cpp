#include "tools/workshop/pictures/library.h"

#include <algorithm>
#include <set>

#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace pictures {

namespace {

Options wordsOf(const Line& line) { return {line.options.begin(), line.options.end()}; }

std::vector<fs::path> allFiles(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.path().extension() == ending) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

template <class Text>
void add(std::map<std::string, Text, std::less<>>& texts, const std::string& name, Text text) {
    auto [there, isNew] = texts.try_emplace(name, std::move(text));
    if (!isNew) throw ContentError(text.file + ": " + name + " stands already in " + there->second.file);
}

}  // namespace

Library::Library(const fs::path& project)
    : palette(readPalette(readText(project / "content/palette.txt"))),
      package(project / "node_modules/@iconify-json/noto/icons.json") {
    for (auto folder : sourceFolders) {
        for (auto& file : allFiles(project / folder, ".svg"))
            drawings.read(file.lexically_relative(project).string(), readText(file));
        for (auto& file : allFiles(project / folder, ".txt")) {
            std::string name = file.lexically_relative(project).string();
            for (auto& [kind, places] : {std::pair{".icon", &icons}, {".page", &pages}, {".postcard", &postcards}})
                if (file.stem().extension() == kind) add(*places, file.stem().stem(), PlaceText{name, readText(file)});
            if (file.parent_path().filename() == "cast" && !file.stem().has_extension())
                add(cast, file.stem(), FigureText{name, readLines(readText(file))});
        }
    }

    fs::path parts = project / "content/parts";
    std::set<std::string> cuts{""};
    for (auto& line : readLines(readText(parts / "builds.txt"))) {
        builds[line.name] = wordsOf(line);
        if (line.has("cut")) cuts.insert(line.get("cut"));
    }
    for (std::string body : {"body", "four-legged", "winged", "chain"}) {
        std::vector<std::pair<std::string, std::string>> texts;
        for (auto& text : Skeleton::textsOf(body)) texts.emplace_back("content/" + text, readText(project / "content" / text));
        for (auto& cut : cuts) bodies[body].emplace(cut, Skeleton(texts, cut));
    }
}

const Library& library() {
    static const Library ours(projectFolder());
    return ours;
}

}  // namespace pictures
