#include "games/vehicles/car_file.h"

#include "core/scene_state/saveable.h"
#include "engine/files.h"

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

/// Takes each pixel out of the text as soon as it is read.
Json parse(const std::string& content, std::vector<Pixel>& pixels) {
    return Json::parse(content, [&](int, Json::parse_event_t event, Json& value) {
        if (event != Json::parse_event_t::object_end || !value.contains("r")) return true;
        pixels.push_back({value.at("r"), value.at("g"), value.at("b"), value.at("a")});
        return false;
    });
}

}  // namespace

std::filesystem::path GameDataLoader_CarDecoration::folder() { return dataFolder() / "GameData_CarDecoration"; }

void GameDataLoader_CarDecoration::writeFile(const std::filesystem::path& path, const GameData_CarDecoration& data, int carId) {
    auto& car = data.carDatas;
    Json stickers = Json::array();
    for (auto& sticker : car.stickerDatas) to_json(stickers.emplace_back(), sticker);
    writeFileSoon(fileOf(path, carId),
                  "{\"carDatas\":{\"textuteColor\":[" + textOf(car.textuteColor) + "],\"stickerDatas\":" + stickers.dump() +
                      ",\"propsId\":" + std::to_string(car.propsId) + ",\"wheelId\":" + std::to_string(car.wheelId) + "}}",
                  {.lastCopy = true});
}

bool GameDataLoader_CarDecoration::readFile(const std::filesystem::path& path, int carId, GameData_CarDecoration& data) {
    return loadFile(fileOf(path, carId), [&](const std::string& content) {
        CarData car;
        Json read = parse(content, car.textuteColor).at("carDatas");
        for (auto& sticker : read.at("stickerDatas"))
            car.stickerDatas.push_back({sticker.at("spriteId"), sticker.at("sortingOrder"), sticker.at("position").get<Vec2>()});
        car.propsId = read.at("propsId");
        car.wheelId = read.at("wheelId");
        data.carDatas = std::move(car);
    });
}
