#pragma once
#include <string>
#include <vector>

using Words = std::vector<std::string>;

/// A command of the workshop, `workshop NAME WORD...`. It announces itself where it is defined:
///     const Command find("find", "WORD...", "lists all pictures whose names fit", [](const Words& words) { ... });
/// What it throws is shown, and the workshop then ends with 1.
class Command {
public:
    Command(std::string name, std::string words, std::string explanation, void (*run)(const Words&));

    std::string name, words, explanation;
    void (*run)(const Words&);

    static const std::vector<const Command*>& all();
};

/// Thrown by a command that was not given what it needs.
struct WrongWords {};

/// Any other word throws WrongWords, and so do `nan` and `inf`.
float toNumber(const std::string& word);
