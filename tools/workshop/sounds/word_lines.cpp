#include "tools/workshop/sounds/word_lines.h"

#include <sstream>

#include "engine/lines.h"

void readWordLines(const std::string& file, const std::string& text, const std::function<void(const WordLine&)>& read) {
    std::istringstream lines(text);
    WordLine line;
    while (std::getline(lines, line.text)) {
        line.number++;
        line.words.clear();
        std::istringstream words(line.text.starts_with('#') ? "" : line.text.substr(0, line.text.find("# ")));
        for (std::string word; words >> word;) line.words.push_back(word);
        if (line.words.empty()) continue;
        try {
            read(line);
        } catch (const std::exception& error) {
            throw ContentError(file, line.number, error.what());
        }
    }
}
