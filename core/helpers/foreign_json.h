#pragma once
#include <nlohmann/json.hpp>

/// Reads a text that comes from outside. Throws if it is damaged, if its lists lie so deep in one another that whoever copies
/// them runs out of stack, or if it holds so many values that they fill the memory.
template <class Json = nlohmann::ordered_json>
Json parseForeign(const std::string& text) {
    constexpr int deepest = 20, most = 200'000;
    // What keeps its members in order looks through all of them for each new one.
    constexpr int mostMembers = std::is_same_v<Json, nlohmann::ordered_json> ? 10'000 : most;
    int count = 0, members = 0;
    return Json::parse(text, [&](int depth, auto event, auto&) {
        members += event == Json::parse_event_t::key;
        if (depth > deepest || ++count > most || members > mostMembers) throw std::runtime_error("no record is as large as this");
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
