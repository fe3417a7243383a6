/*
 * Turns the record into JSON text and back; `GameData::fields` gives the member names for both
 * ways. Reading takes two steps: the `read` overloads check the type of each member while they
 * fill a new record, then `checkRecord` checks ranges and lengths. A failed check throws, so the
 * caller gets no half-read record.
 */
#include "core/player/game_data_json.h"

#include <limits>
#include <stdexcept>

#include "core/helpers/foreign_json.h"
#include "core/localization/localized_texts.h"

namespace {

using OrderedJson = nlohmann::ordered_json;
constexpr size_t longestText = 100'000, longestList = 10'000;

void check(bool isRight) {
    if (!isRight) throw std::runtime_error("the player's record is damaged");
}

void read(const OrderedJson& from, bool& to) { to = from.get<bool>(); }
void read(const OrderedJson& from, int& to) {
    check(from.is_number_integer());
    auto number = from.get<int64_t>();
    // 3000000000 is refused here instead of being cut down to an `int`.
    check(number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max());
    to = static_cast<int>(number);
}
void read(const OrderedJson& from, std::string& to) { to = from.get<std::string>(); }
template <class T>
void read(const OrderedJson& from, std::vector<T>& to) {
    check(from.is_array());
    for (auto& entry : from) {
        // A `vector<bool>` has no `bool&` to offer, so each entry is read into a value of its own.
        T value{};
        read(entry, value);
        to.push_back(value);
    }
}

void checkNumber(int number, int least) { check(number >= least && number <= 1'000'000'000); }
void checkField(bool) {}
void checkField(int value) { checkNumber(value, 0); }
void checkField(const std::string& text) { check(text.size() <= longestText); }
void checkField(const std::vector<bool>& row) { check(row.size() <= longestList); }
void checkField(const std::vector<int>& row) {
    check(row.size() <= longestList);
    // Rows may hold -1, which stands for nothing worn in `selectedItemNo`.
    for (int number : row) checkNumber(number, -1);
}

}  // namespace

void checkRecord(const GameData& data) {
    GameData::fields(data, [](auto, auto& value) { checkField(value); });
    check(data.language < static_cast<int>(languageNames.size()));
}

std::string toJson(const GameData& data) {
    OrderedJson all;
    GameData::fields(data, [&](const char* name, auto& value) { all[name] = value; });
    // Broken UTF-8 in a text is replaced; by default `dump` would throw.
    return all.dump(-1, ' ', false, OrderedJson::error_handler_t::replace);
}

GameData gameDataFromJson(const std::string& text) {
    OrderedJson all = parseForeign(text);
    check(all.is_object());
    GameData data;
    bool isRecord = false;
    GameData::fields(data, [&](const char* name, auto& value) {
        auto found = all.find(name);
        // A null counts as missing: the field keeps its default, and `isRecord` is not set by it.
        if (found == all.end() || found->is_null()) return;
        read(*found, value);
        isRecord = true;
    });
    check(isRecord);  // anything else would read as a child who has nothing yet
    checkRecord(data);
    return data;
}
