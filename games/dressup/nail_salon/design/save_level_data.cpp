#include "games/dressup/nail_salon/design/save_level_data.h"

#include <nlohmann/json.hpp>

#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "games/dressup/nail_salon/free_design.h"
#include "games/dressup/nail_salon/match/levels.h"

namespace nail_salon {

namespace {

using OrderedJson = nlohmann::ordered_json;

OrderedJson itemOf(const Decoration& thing) {
    Vec2 place = thing.object().localPosition();
    return {{"indexNumber", thing.index},
            {"itemType", nameOf(thing.itemType)},
            {"colorIndex", thing.column},
            {"size", thing.object().localScale().x},
            {"position", {{"x", place.x}, {"y", place.y}, {"z", 0}}}};
}

}  // namespace

void SaveLevelData::created() {
    if (settings.get("ISGAMEDESIGNMODE", 0) != 1) hide();
}

/// Paws have a fifth entry, too: every level is read with five.
void SaveLevelData::getResult() {
    constexpr int fingers = 5;
    auto& nails = FreeDesign::instance->nails;
    OrderedJson hand{{"characterNumber", *chosenGuest}, {"fdata", OrderedJson::array()}};
    for (int i = 0; i < fingers; i++) {
        OrderedJson one{{"nailNumber", i + 1}, {"colorType", ""}, {"colorIndex", 0}, {"data", OrderedJson::array()}};
        if (i < static_cast<int>(nails.size())) {
            one["colorType"] = nails[i]->colorType;
            one["colorIndex"] = nails[i]->colorIndex;
            for (auto& thing : nails[i]->laid->allBelow<Decoration>()) one["data"].push_back(itemOf(*thing));
        }
        hand["fdata"].push_back(one);
    }
    std::filesystem::path file;
    do file = dataFolder() / ("leveldata" + std::to_string(randomInt(1, 9'999'999)) + ".txt");
    while (std::filesystem::exists(file));
    if (!writeFile(file, hand.dump())) return log("the level could not be written");
    log("level: " + file.string());
    copyAt(objectTemplate("core/effects/success"), position());
}

}  // namespace nail_salon
