#include "tools/workshop/command.h"

#include <charconv>
#include <cmath>

namespace {

std::vector<const Command*>& commands() {
    static std::vector<const Command*> all;
    return all;
}

}  // namespace

Command::Command(std::string name, std::string words, std::string explanation, void (*run)(const Words&))
    : name(std::move(name)), words(std::move(words)), explanation(std::move(explanation)), run(run) {
    commands().push_back(this);
}

const std::vector<const Command*>& Command::all() { return commands(); }

float toNumber(const std::string& word) {
    float number = 0;
    const char* end = word.data() + word.size();
    if (auto read = std::from_chars(word.data(), end, number);
        read.ec != std::errc() || read.ptr != end || !std::isfinite(number))
        throw WrongWords();
    return number;
}
