#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The text format of our content: one thing a line, `tree -4 -2 1.2 leaf=sun flip`. Words that are numbers come in
/// their order, the others are options, `6x4` is the option `size`. An indented line goes on with the one before,
/// and what stands behind `# ` is a comment.
struct Line {
    std::string name;
    std::vector<std::string> numbers;  ///< as written: `<1` and `>1` count from the edges of the view
    std::vector<std::pair<std::string, std::string>> options;
    int number = 0;  ///< where the line begins in its text, from 1

    bool has(std::string_view option) const { return find(option) != nullptr; }
    std::string get(std::string_view option, std::string_view otherwise = "") const {
        auto value = find(option);
        return value ? *value : std::string(otherwise);
    }
    float numberAt(size_t i, float otherwise) const { return i < numbers.size() ? std::stof(numbers[i]) : otherwise; }

private:
    const std::string* find(std::string_view option) const {
        for (auto& [key, value] : options)
            if (key == option) return &value;
        return nullptr;
    }
};

std::vector<Line> readLines(std::string_view text);

/// `1.1x0.7` as two numbers; one number counts for both. None where it is neither.
std::optional<std::pair<float, float>> readSize(std::string_view word);

/// A line `layer far haze=0.5 drift=0.2`: what follows it in scenery lies there.
struct SceneryLayer {
    std::string name;
    std::string air;    ///< as words of a picture's name
    std::string drift;  ///< as it is written
};
SceneryLayer readLayer(const Line& line);

/// Text between separators, without the blanks around it.
std::vector<std::string> split(std::string_view text, char separator);

/// A mistake in a text of the content, with the place where it stands.
struct ContentError : std::runtime_error {
    ContentError(const std::string& file, int line, const std::string& what)
        : std::runtime_error(file + ":" + std::to_string(line) + ": " + what) {}
    using std::runtime_error::runtime_error;
};
