#pragma once
#include <nlohmann/json.hpp>

/// Reads a text that comes from outside. Throws if it is damaged, if its lists lie so deep in one another that whoever copies
/// them runs out of stack, or if it holds so many values that they fill the memory.
inline nlohmann::ordered_json parseForeign(const std::string& text) {
    constexpr int deepest = 20, most = 200'000;
    int count = 0;
    return nlohmann::ordered_json::parse(text, [&](int depth, auto, auto&) {
        if (depth > deepest || ++count > most) throw std::runtime_error("no record is as large as this");
        return true;
    });
}
