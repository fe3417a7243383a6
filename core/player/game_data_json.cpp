#include "core/player/game_data_json.h"

#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/localization/localized_texts.h"

namespace {

using Json = nlohmann::ordered_json;
constexpr size_t longestText = 100'000, longestList = 10'000;

/// Rows whose places games know by number; empty in a record that is new.
const std::map<std::string_view, size_t> rowLengths{{"numberOfStickerToShow", 3},
                                                    {"isPresentInScene", 60},
                                                    {"selectedItemNo", 6},
                                                    {"avalableDressCount", 6},
                                                    {"showRewardNotification", 4}};

void check(bool isRight) {
    if (!isRight) throw std::runtime_error("the player's record is damaged");
}

void read(const Json& from, bool& to) { to = from.get<bool>(); }
void read(const Json& from, int& to) {
    check(from.is_number_integer());
    auto number = from.get<int64_t>();
    check(number >= -1 && number <= 1'000'000'000);
    to = static_cast<int>(number);
}
void read(const Json& from, std::string& to) {
    to = from.get<std::string>();
    check(to.size() <= longestText);
}
template <class T>
void read(const Json& from, std::vector<T>& to) {
    check(from.is_array() && from.size() <= longestList);
    for (auto& entry : from) {
        T value{};
        read(entry, value);
        to.push_back(value);
    }
}

template <class T>
void checkField(std::string_view, const T&) {}
void checkField(std::string_view, int value) { check(value >= 0); }
template <class T>
void checkField(std::string_view name, const std::vector<T>& row) {
    auto known = rowLengths.find(name);
    check(known == rowLengths.end() || row.empty() || row.size() == known->second);
}

}  // namespace

std::string toJson(const GameData& data) {
    Json all;
    GameData::fields(data, [&](const char* name, auto& value) { all[name] = value; });
    return all.dump(-1, ' ', false, Json::error_handler_t::replace);
}

GameData gameDataFromJson(const std::string& text) {
    Json all = Json::parse(text);
    check(all.is_object());
    GameData data;
    GameData::fields(data, [&](const char* name, auto& value) {
        auto found = all.find(name);
        if (found == all.end() || found->is_null()) return;
        read(*found, value);
        checkField(name, value);
    });
    check(data.language < static_cast<int>(languageNames.size()));
    return data;
}
