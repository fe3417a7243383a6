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

/// The list of that name in such a text; an empty one if there is none that can be read.
inline nlohmann::ordered_json foreignList(const std::string& text, const char* name) try {
    auto list = parseForeign(text).at(name);
    return list.is_array() ? list : nlohmann::ordered_json::array();
} catch (const std::exception&) {
    return nlohmann::ordered_json::array();
}
