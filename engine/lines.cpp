/*
 * Reads a plain text, one entry to a line, into names, numbers and options. readLines() cuts lines
 * into words and sorts each word by its form, and an indented line continues the entry above it.
 * readLayer() makes a scenery layer of such an entry.
 */
#include "engine/lines.h"

#include <cctype>

namespace {

// Takes a leading < or > and then a minus, as in "<-2.5". At least one digit is needed, so "-" and
// "." are no numbers.
bool isNumber(std::string_view word) {
    if (!word.empty() && (word[0] == '<' || word[0] == '>')) word.remove_prefix(1);
    if (!word.empty() && word[0] == '-') word.remove_prefix(1);
    bool digit = false;
    for (char c : word) {
        if (!std::isdigit(static_cast<unsigned char>(c)) && c != '.') return false;
        digit |= c != '.';
    }
    return digit;
}

/// The words of a line, up to a comment; a quoted piece belongs to the word it touches.
std::vector<std::string> words(std::string_view line) {
    std::vector<std::string> all;
    std::string word;
    bool quoted = false;
    // Goes one past the end and reads a space there, which closes the last word; one with an open
    // quote is added after the loop.
    for (size_t i = 0; i <= line.size(); i++) {
        char c = i < line.size() ? line[i] : ' ';
        if (c == '"') {
            quoted = !quoted;
            word += c;
        } else if (c == '#' && word.empty() && (i + 1 == line.size() || line[i + 1] == ' ')) {
            // The # must begin a word and stand alone, so "#ff0000" remains a word.
            break;
        } else if (std::isspace(static_cast<unsigned char>(c)) && !quoted) {
            if (!word.empty()) all.push_back(std::move(word));
            word.clear();
        } else
            word += c;
    }
    if (!word.empty()) all.push_back(std::move(word));
    return all;
}

std::string withoutQuotes(std::string text) {
    std::erase(text, '"');
    return text;
}

}  // namespace

std::optional<std::pair<float, float>> readSize(std::string_view word) {
    size_t x = word.find('x');
    // Without an x both sides are the same: "3" is read as 3 by 3.
    auto first = word.substr(0, x), second = x == word.npos ? first : word.substr(x + 1);
    if (!isNumber(first) || !isNumber(second) || first[0] == '<' || first[0] == '>') return {};
    return std::pair{std::stof(std::string(first)), std::stof(std::string(second))};
}

std::vector<Line> readLines(std::string_view text) {
    std::vector<Line> lines;
    int number = 0;
    while (!text.empty()) {
        size_t end = text.find('\n');
        std::string_view line = text.substr(0, end);
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
        // Empty lines and comments count too, so the number fits the text as an editor shows it.
        number++;
        auto all = words(line);
        if (all.empty()) continue;
        // An indented line with no entry before it begins one of its own.
        bool goesOn = std::isspace(static_cast<unsigned char>(line[0])) && !lines.empty();
        if (!goesOn) lines.push_back({.name = withoutQuotes(all[0]), .number = number});
        for (size_t i = goesOn ? 0 : 1; i < all.size(); i++) {
            const std::string& word = all[i];
            // The order matters: "2x3" becomes a size, while "box" has an x too but no numbers
            // around it and becomes an option.
            if (isNumber(word))
                lines.back().numbers.push_back(word);
            else if (word.find('x') != word.npos && readSize(word))
                lines.back().options.emplace_back("size", word);
            else {
                size_t equals = word.find('=');
                lines.back().options.emplace_back(withoutQuotes(word.substr(0, equals)),
                                                  equals == word.npos ? "" : withoutQuotes(word.substr(equals + 1)));
            }
        }
    }
    return lines;
}

SceneryLayer readLayer(const Line& line) {
    if (line.options.empty()) throw ContentError("a layer has a name");
    SceneryLayer layer{.name = line.options[0].first};
    // The name is the first option and comes by here again, so it must not be taken for an unknown
    // word. Haze and air gather in one text, each with a space before it.
    for (auto& [word, value] : line.options)
        if (word == "drift")
            layer.drift = value;
        else if (word == "haze" || word == "air")
            layer.air += " " + word + "=" + value;
        else if (word != layer.name)
            throw ContentError("a layer has no " + word);
    return layer;
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    while (true) {
        size_t end = text.find(separator);
        auto part = text.substr(0, end);
        while (!part.empty() && std::isspace(static_cast<unsigned char>(part.front()))) part.remove_prefix(1);
        while (!part.empty() && std::isspace(static_cast<unsigned char>(part.back()))) part.remove_suffix(1);
        parts.emplace_back(part);
        // There is at least one part, and empty ones are kept: "a,,b" gives three, and an empty
        // text gives one.
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}
