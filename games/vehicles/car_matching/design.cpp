#include "games/vehicles/car_matching/design.h"

#include <nlohmann/json.hpp>

#include "engine/files.h"

namespace car_matching {

using OrderedJson = nlohmann::ordered_json;

namespace {
std::filesystem::path fileOf(const std::filesystem::path& path, int carId) {
    return path / ("GameData_CarMatch" + std::to_string(carId) + ".json");
}
}  // namespace

std::filesystem::path DesignFiles::folder() { return dataFolder() / "GameData_CarMatchDefault"; }

void DesignFiles::saveFile(const std::filesystem::path& path, const Design& data, int carId) {
    OrderedJson stickers = OrderedJson::array();
    for (auto& one : data.stickerDatas)
        stickers.push_back({{"spriteId", one.spriteId},
                            {"sortingOrder", one.sortingOrder},
                            {"position", {{"x", one.position.x}, {"y", one.position.y}, {"z", 0.f}}}});
    OrderedJson text{{"texColor", data.texColor}, {"texPattern", data.texPattern}, {"texGlitter", data.texGlitter},
                     {"stickerDatas", stickers},  {"propsId", data.propsId},       {"wheelId", data.wheelId}};
    writeFile(fileOf(path, carId), text.dump(), {.byChild = true});
}

bool DesignFiles::readFile(const std::filesystem::path& path, int carId, Design& data) {
    return loadFile(fileOf(path, carId), [&](const std::string& text) {
        OrderedJson read = OrderedJson::parse(text);
        Design design{.texColor = read.at("texColor"),
                      .texPattern = read.at("texPattern"),
                      .texGlitter = read.at("texGlitter"),
                      .propsId = read.at("propsId"),
                      .wheelId = read.at("wheelId")};
        for (auto& one : read.at("stickerDatas")) {
            auto& place = one.at("position");
            design.stickerDatas.push_back({one.at("spriteId"), one.at("sortingOrder"), {place.at("x"), place.at("y")}});
        }
        data = design;
    });
}

}  // namespace car_matching
