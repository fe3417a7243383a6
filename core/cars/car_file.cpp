/*
 * Stores a decorated car as JSON and reads it back. The many pixels bypass the JSON library in
 * both directions, while stickers and the two ids go through it when read. Writer and reader
 * therefore have to agree on the exact spelling and spacing of the colour key. A car is found by
 * folder and number.
 */
#include "core/cars/car_file.h"

#include <array>
#include <charconv>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/files.h"

namespace {

using OrderedJson = nlohmann::ordered_json;

std::filesystem::path fileOf(const std::filesystem::path& path, int carId) {
    return path / ("GameData_CarDecoration" + std::to_string(carId) + ".json");
}

/// There are a hundred thousand of them: they go straight into the text.
std::string textOf(const std::vector<Pixel>& pixels) {
    // The longest pixel, with its comma and four values of three digits, takes 34 characters, so
    // the text never has to grow.
    constexpr size_t longest = 40;
    std::string text;
    text.reserve(pixels.size() * longest);
    auto add = [&](std::string_view key, uint8_t value) { text.append(key).append(std::to_string(value)); };
    for (const Pixel& pixel : pixels) {
        // An empty text means the first pixel, which has no comma before it.
        add(text.empty() ? "{\"r\":" : ",{\"r\":", pixel.r);
        add(",\"g\":", pixel.g);
        add(",\"b\":", pixel.b);
        add(",\"a\":", pixel.a);
        text += '}';
    }
    return text;
}

std::string textOf(const CarData& car) {
    // Each step in the order moves a sticker by this much in z: order 5 gives -0.005. read takes
    // the order itself and ignores z.
    constexpr float apart = -0.001f;
    OrderedJson stickers = OrderedJson::array();
    for (auto& [id, order, at] : car.stickers)
        stickers.push_back({{"spriteId", id},
                            {"sortingOrder", order},
                            {"position", {{"x", at.x}, {"y", at.y}, {"z", static_cast<float>(order) * apart}}}});
    return "{\"carDatas\":{\"textuteColor\":[" + textOf(car.paint) + "],\"stickerDatas\":" + stickers.dump() +
           ",\"propsId\":" + std::to_string(car.propsId) + ",\"wheelId\":" + std::to_string(car.wheelId) + "}}";
}

/// The keys hold no digits, and all that counts is the order of the numbers. Only the little that is left goes to `rest`, to be
/// parsed.
std::vector<Pixel> takePixels(const std::string& content, std::string& rest) {
    constexpr std::string_view key = "\"textuteColor\":[";
    // The first closing bracket ends the colours, since pixels are objects and contain none. If
    // the key is missing, the second search fails too.
    size_t begin = content.find(key), end = content.find(']', begin);
    if (begin == std::string::npos || end == std::string::npos) throw std::runtime_error("it has no colours");
    begin += key.size();
    std::vector<Pixel> pixels;
    std::array<uint8_t, 4> channels{};
    size_t count = 0;
    for (const char *at = content.data() + begin, *last = content.data() + end; at < last;) {
        // Anything that is not a number is stepped over by one character. So
        // {"r":10,"g":20,"b":30,"a":255} gives 10, 20, 30 and 255, and the fourth completes a
        // pixel; fewer than four at the end are dropped.
        auto read = std::from_chars(at, last, channels[count % 4]);
        bool isNumber = read.ec == std::errc();
        at = isNumber ? read.ptr : at + 1;
        if (isNumber && ++count % 4 == 0) pixels.push_back({channels[0], channels[1], channels[2], channels[3]});
    }
    // Key and brackets stay, so the rest is still valid JSON, with an empty array of colours.
    rest = content.substr(0, begin) + content.substr(end);
    return pixels;
}

}  // namespace

std::filesystem::path CarFiles::folder() { return dataFolder() / "GameData_CarDecoration"; }
std::filesystem::path CarFiles::defaultFolder() { return dataFolder() / "GameData_CarDecorationDefault"; }
bool CarFiles::isThere(const std::filesystem::path& path, int carId) { return fileExists(fileOf(path, carId)); }

void CarFiles::write(const std::filesystem::path& path, int carId, CarData car) {
    // The function owns the car, so its text can be made after write has returned.
    writeFileSoon(fileOf(path, carId), [car = std::move(car)] { return textOf(car); }, {.lastCopy = true, .byChild = true});
}

std::optional<CarData> CarFiles::read(const std::filesystem::path& path, int carId) {
    std::optional<CarData> found;
    loadFile(fileOf(path, carId), [&](const std::string& content) {
        CarData car;
        std::string rest;
        car.paint = takePixels(content, rest);
        // A missing key makes at throw, so it is not taken for an empty value.
        OrderedJson all = OrderedJson::parse(rest).at("carDatas");
        for (auto& sticker : all.at("stickerDatas")) {
            auto& place = sticker.at("position");
            car.stickers.push_back({sticker.at("spriteId"), sticker.at("sortingOrder"), {place.at("x"), place.at("y")}});
        }
        car.propsId = all.at("propsId");
        car.wheelId = all.at("wheelId");
        // Set as the last step: content that throws on the way leaves no half-read car behind.
        found = std::move(car);
    });
    return found;
}
