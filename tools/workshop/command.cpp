#include "tools/workshop/command.h"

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
