#include "games/dressup/nail_salon/match/levels.h"

#include <nlohmann/json.hpp>

#include "engine/content.h"

namespace nail_salon {

namespace {

using PlainJson = nlohmann::json;

constexpr const char* names[] = {"PATTERN", "GEMS", "COLORSTICKER", "WHITESTICKER", "DIMONDS"};

DecorationType typeNamed(const std::string& name) {
    return static_cast<DecorationType>(std::ranges::find(names, name) - std::begin(names));
}

HandData handFrom(const PlainJson& json) {
    HandData hand{.guest = json.value("characterNumber", 0)};
    for (auto& nail : json.at("fdata")) {
        NailData one{.isPlain = nail.value("colorType", "") == "color", .colorIndex = nail.value("colorIndex", 0)};
        for (auto& item : nail.at("data")) {
            auto type = typeNamed(item.value("itemType", ""));
            if (type >= DecorationType::diamond) continue;  // which no finished nail has
            bool isPattern = type == DecorationType::pattern, takesColour = isPattern || type == DecorationType::whiteSticker;
            auto& place = item.at("position");
            one.data.push_back({item.value("indexNumber", 0), type, takesColour ? item.value("colorIndex", -1) : -1,
                                item.value("size", 1.f),
                                isPattern ? Vec2{} : Vec2{place.value("x", 0.f), place.value("y", 0.f)}});
        }
        hand.nails.push_back(one);
    }
    return hand;
}

}  // namespace

std::string nameOf(DecorationType type) { return names[static_cast<int>(type)]; }

std::pair<NailPalette::Kind, int> paintIn(const NailData& nail) {
    if (nail.isPlain) return {NailPalette::colours, nail.colorIndex};
    int gradients = paletteOfSalon(NailPalette::gradients)->count();  // glitters follow them
    return nail.colorIndex < gradients ? std::pair{NailPalette::gradients, nail.colorIndex}
                                       : std::pair{NailPalette::glitters, nail.colorIndex - gradients};
}

Texture paintOf(const NailData& nail) {
    auto [from, index] = paintIn(nail);
    return paletteOfSalon(from)->tile(index);
}

const std::vector<HandData>& levels() {
    static const std::vector<HandData> all = [] {
        std::vector<HandData> read;
        for (auto& one : PlainJson::parse(readContent("json/nail-levels.json").value_or("[]"))) read.push_back(handFrom(one));
        return read;
    }();
    return all;
}

}  // namespace nail_salon
