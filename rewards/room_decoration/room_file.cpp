#include "rewards/room_decoration/room_file.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/files.h"
#include "engine/log.h"

namespace room_decoration {

namespace {

std::filesystem::path path() { return dataFolder() / "RewardedGame1.csv"; }

/// Seven digits, a point whatever the device's language, and a capital E.
std::string written(float number) {
    char text[32];
    auto end = std::to_chars(text, text + sizeof text, number + 0.f, std::chars_format::general, 7).ptr;
    std::replace(text, end, 'e', 'E');
    return {text, end};
}

template <class Number>
Number read(std::string_view text) {
    constexpr const char* spaces = " \t\r";
    size_t from = std::min(text.find_first_not_of(spaces), text.size()), to = text.find_last_not_of(spaces) + 1;
    Number number{};
    auto [end, failure] = std::from_chars(text.data() + from, text.data() + to, number);
    bool isNumber = from < to && failure == std::errc() && end == text.data() + to && std::isfinite(static_cast<double>(number));
    if (!isNumber) throw std::runtime_error("no number");
    return number;
}

std::vector<std::string_view> split(std::string_view text, char at) {
    std::vector<std::string_view> pieces;
    for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
        end = text.find(at, start);
        pieces.push_back(text.substr(start, end - start));
    }
    return pieces;
}

CSVdataStrucrure thingOf(std::string_view line) try {
    auto fields = split(line, ',');
    if (fields.size() != 5) throw std::runtime_error("not five fields");
    return {std::string(fields[0]), read<float>(fields[1]), read<float>(fields[2]),
            read<float>(fields[3]), read<int>(fields[4]),   ""};
} catch (const std::exception&) {
    return {.damaged = std::string(line)};
}

}  // namespace

void ProgressFileReadWrite::enabled() {
    LoadData();
    OnLoadComplete();
}

/// In one go, so that nobody leaves a room that is half there. What cannot be read is not written over either.
void ProgressFileReadWrite::LoadData() {
    CSVdataObj.clear();
    if (!std::filesystem::exists(path())) writeFile(path(), "");
    auto text = readFile(path());
    isLoaded = text.has_value();
    if (!isLoaded) return log("the room could not be read");
    auto lines = split(*text, '\n');
    for (size_t i = 1; i < lines.size(); i++)
        if (lines[i].find_first_not_of(" \r") != std::string_view::npos) CSVdataObj.push_back(thingOf(lines[i]));
}

void ProgressFileReadWrite::SaveData() const {
    if (!isLoaded) return;
    std::string text = header;
    for (auto& one : CSVdataObj)
        text += "\n" + (one.damaged.empty() ? one.name + "," + written(one.scaleX) + "," + written(one.posX) + "," +
                                                  written(one.posY) + "," + std::to_string(one.sortingOrder)
                                            : one.damaged);
    writeFile(path(), text);
}

/// An app in the background may be ended without a word.
void ProgressFileReadWrite::appPaused(bool isPaused) {
    if (isPaused) SaveData();
}

void ProgressFileReadWrite::RemoveData(const CSVdataStrucrure* thing) {
    CSVdataObj.remove_if([&](auto& one) { return &one == thing; });
}

}  // namespace room_decoration
