/*
 * Commands that draw sheets of pictures and search for their names. A sheet is a list of rows of
 * words: show makes a single row from its arguments, while sheets reads many from a text file and
 * draws them side by side. Both end in showSheet. The search goes through the same library that
 * the pictures are drawn from and prints names with the prefix of their kind.
 */
#include <algorithm>
#include <iostream>
#include <sstream>

#include "tools/workshop/parallel.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/sheet.h"
#include "tools/workshop/project.h"

namespace pictures {

namespace {

const Command show("show", "out.png [WIDTH] THING...",
                   "shows pictures by their names and with their sizes in a scene, places (places/road.txt) and files of "
                   "drawings (pieces/sea.svg); "
                   "2x2 before figures: how much is seen of them",
                   [](const Words& words) {
                       if (words.size() < 2) throw WrongWords();
                       // The width may be left out, so a second word made only of digits is taken
                       // for it and the things begin one word later. In "out.png 800 tree" the row
                       // is just tree; in "out.png tree" it is the same row, at 1960.
                       bool hasWidth = words[1].find_first_not_of("0123456789") == words[1].npos;
                       showSheet(words[0], {{words.begin() + 1 + hasWidth, words.end()}}, hasWidth ? toNumber(words[1]) : 1960);
                   });

/// `sheets.txt`: a name, then its rows, set in.
std::vector<std::pair<std::string, std::vector<Words>>> readSheets(const std::string& text) {
    std::vector<std::pair<std::string, std::vector<Words>>> sheets;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#') continue;
        std::istringstream words(line);
        Words row{std::istream_iterator<std::string>(words), {}};
        // A space at the start makes a line a row of the sheet above it, so a name has to come
        // before the first row. Of a line with a name only the first word counts.
        if (line[0] != ' ')
            sheets.push_back({row.at(0), {}});
        else
            sheets.back().second.push_back(row);
    }
    return sheets;
}

const Command sheets("sheets", "[FOLDER]", "draws all sheets of content/sheets.txt, into build/sheets unless told otherwise",
                     [](const Words& words) {
                         std::filesystem::path folder =
                             words.empty() ? projectFolder() / "build/sheets" : std::filesystem::path(words[0]);
                         std::filesystem::create_directories(folder);
                         auto all = readSheets(readText(projectFolder() / "content/sheets.txt"));
                         // Each sheet goes to a file named after it, so names must differ, or two
                         // tasks would write the same file at once.
                         inParallel(all.size(), [&](size_t i) { showSheet(folder / (all[i].first + ".png"), all[i].second); });
                     });

const Command find("find", "WORD...", "lists all pictures with these words in their names", [](const Words& words) {
    if (words.empty()) throw WrongWords();
    auto offer = [&](const std::string& name) {
        // The words may stand anywhere in the name and in any order, also inside longer words, but
        // capitals must match.
        if (std::all_of(words.begin(), words.end(), [&](auto& word) { return name.find(word) != name.npos; }))
            std::cout << name << "\n";
    };
    for (auto& [name, drawing] : library().drawings.all())
        if (drawing.place("viewBox")) offer(name);
    for (auto& [name, text] : library().cast) offer(name);
    for (auto& [kind, places] :
         {std::pair{"icon:", &library().icons}, {"page:", &library().pages}, {"postcard:", &library().postcards}})
        for (auto& [name, text] : *places) offer(kind + name);
    for (auto& [name, entry] : library().package.all()) offer("noto:" + std::string(name));
});

}  // namespace

}  // namespace pictures
