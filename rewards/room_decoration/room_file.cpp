#include "rewards/room_decoration/room_file.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "core/player/arrivals.h"
#include "engine/files.h"
#include "engine/lines.h"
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
    Number number{};
    auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    bool isNumber = failure == std::errc() && end == text.data() + text.size() && std::isfinite(static_cast<double>(number));
    if (!isNumber) throw std::runtime_error("no number");
    return number;
}

ThingRecord thingOf(const std::string& line) try {
    auto fields = split(line, ',');
    if (fields.size() != 5) throw std::runtime_error("not five fields");
    return {fields[0], read<float>(fields[1]), read<float>(fields[2]), read<float>(fields[3]), read<int>(fields[4]), ""};
} catch (const std::exception&) {
    return {.damaged = line};
}

std::string lineOf(const ThingRecord& one) {
    if (!one.damaged.empty()) return one.damaged;
    return one.name + "," + written(one.scaleX) + "," + written(one.posX) + "," + written(one.posY) + "," +
           std::to_string(one.order);
}

}  // namespace

void RoomFile::enabled() {
    load();
    arrivals::onRoom.listen(this, &RoomFile::load);
}

/// In one go, so that nobody leaves a room that is half there. What cannot be read is not written over either.
/// A thing that stands here already stays the same one: a finger may hold it.
void RoomFile::load() {
    if (!fileExists(path())) writeFile(path(), "");
    auto text = readFile(path());
    isLoaded = text.has_value();
    if (!isLoaded) return log("the room could not be read");
    std::list<ThingRecord> all;
    std::istringstream lines(*text);
    std::string line;
    std::getline(lines, line);  // the header
    while (std::getline(lines, line)) {
        if (line.find_first_not_of(" \r") == line.npos) continue;
        auto same = std::ranges::find(things, line, lineOf);
        same == things.end() ? all.push_back(thingOf(line)) : all.splice(all.end(), things, same);
    }
    things.swap(all);
    before = content();
    onLoadComplete();
}

std::string RoomFile::content() const {
    std::string all = header;
    for (auto& one : things) all += "\n" + lineOf(one);
    return all;
}

void RoomFile::keep() {
    if (!isLoaded || content() == before) return;
    before = content();
    writeFileSoon(path(), before, {.byChild = true});
}

void RoomFile::removeThing(const ThingRecord* thing) {
    things.remove_if([&](auto& one) { return &one == thing; });
}

}  // namespace room_decoration
