#pragma once
#include <functional>
#include <string>
#include <vector>

/// A line of a text about sounds. What stands behind `# ` is a comment: `C#5` is a note.
struct WordLine {
    std::vector<std::string> words;
    std::string text;  ///< as it is written, comment and all
    int number = 0;

    bool isIndented() const { return text[0] == ' ' || text[0] == '\t'; }
};

/// Gives each line that is more than a comment to `read`. What that throws becomes a ContentError with file and line.
void readWordLines(const std::string& file, const std::string& text, const std::function<void(const WordLine&)>& read);
