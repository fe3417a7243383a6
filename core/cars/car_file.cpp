#include "core/cars/car_file.h"

#include <array>
#include <charconv>
#include <stdexcept>

#include "core/game_manager/game_manager.h"
#include "core/scene_state/saveable.h"
#include "engine/background.h"
#include "engine/files.h"
#include "engine/game.h"

namespace {

std::filesystem::path fileOf(const std::filesystem::path& path, int carId) {
    return path / ("GameData_CarDecoration" + std::to_string(carId) + ".json");
}

void to_json(Json& json, const StickerData& sticker) {
    constexpr float apart = -0.001f;
    json = {{"spriteId", sticker.spriteId},
            {"sortingOrder", sticker.sortingOrder},
            {"position", {{"x", sticker.position.x}, {"y", sticker.position.y}, {"z", sticker.sortingOrder * apart}}}};
}

/// There are a hundred thousand of them: they go straight into the text.
std::string textOf(const std::vector<Pixel>& pixels) {
    constexpr size_t longest = 40;
    std::string text;
    text.reserve(pixels.size() * longest);
    auto add = [&](std::string_view key, uint8_t value) { text.append(key).append(std::to_string(value)); };
    for (const Pixel& pixel : pixels) {
        add(text.empty() ? "{\"r\":" : ",{\"r\":", pixel.r);
        add(",\"g\":", pixel.g);
        add(",\"b\":", pixel.b);
        add(",\"a\":", pixel.a);
        text += '}';
    }
    return text;
}

std::string textOf(const CarData& car) {
    Json stickers = Json::array();
    for (auto& sticker : car.stickerDatas) to_json(stickers.emplace_back(), sticker);
    return "{\"carDatas\":{\"textuteColor\":[" + textOf(car.textuteColor) + "],\"stickerDatas\":" + stickers.dump() +
           ",\"propsId\":" + std::to_string(car.propsId) + ",\"wheelId\":" + std::to_string(car.wheelId) + "}}";
}

/// The keys hold no digits, and all that counts is the order of the numbers. Only the little that is left goes to `rest`, to be
/// parsed.
std::vector<Pixel> takePixels(const std::string& content, std::string& rest) {
    constexpr std::string_view key = "\"textuteColor\":[";
    size_t begin = content.find(key), end = content.find(']', begin);
    if (begin == std::string::npos || end == std::string::npos) throw std::runtime_error("it has no colours");
    begin += key.size();
    std::vector<Pixel> pixels;
    std::array<uint8_t, 4> channels{};
    size_t count = 0;
    for (const char *at = content.data() + begin, *last = content.data() + end; at < last;) {
        auto read = std::from_chars(at, last, channels[count % 4]);
        bool isNumber = read.ec == std::errc();
        at = isNumber ? read.ptr : at + 1;
        if (isNumber && ++count % 4 == 0) pixels.push_back({channels[0], channels[1], channels[2], channels[3]});
    }
    rest = content.substr(0, begin) + content.substr(end);
    return pixels;
}

/// The text of a car takes longer than a frame, so another thread makes it and hands it on to be written.
std::future<void> making;

void finishMaking() {
    if (making.valid()) making.get();
}

const bool isWatching = [] {
    game::at(game::Phase::paused, [] {
        finishMaking();
        finishWriting();
    });
    game::at(game::Phase::closed, [] {
        if (!GameManager::instance) finishMaking();  // the whole game ends, and no frame waits
    });
    return true;
}();

}  // namespace

std::filesystem::path CarFiles::folder() { return dataFolder() / "GameData_CarDecoration"; }
std::filesystem::path CarFiles::defaultFolder() { return dataFolder() / "GameData_CarDecorationDefault"; }
bool CarFiles::isThere(const std::filesystem::path& path, int carId) { return std::filesystem::exists(fileOf(path, carId)); }

void CarFiles::writeFile(const std::filesystem::path& path, CarRecord data, int carId) {
    finishMaking();  // so that the newest comes last
    making = inBackground(
        [file = fileOf(path, carId), car = std::move(data.carDatas)] { writeFileSoon(file, textOf(car), {.lastCopy = true}); });
}

bool CarFiles::readFile(const std::filesystem::path& path, int carId, CarRecord& data) {
    finishMaking();
    return loadFile(fileOf(path, carId), [&](const std::string& content) {
        CarData car;
        std::string rest;
        car.textuteColor = takePixels(content, rest);
        Json read = Json::parse(rest).at("carDatas");
        for (auto& sticker : read.at("stickerDatas"))
            car.stickerDatas.push_back({sticker.at("spriteId"), sticker.at("sortingOrder"), sticker.at("position").get<Vec2>()});
        car.propsId = read.at("propsId");
        car.wheelId = read.at("wheelId");
        data.carDatas = std::move(car);
    });
}
