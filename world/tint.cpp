#include "world/tint.h"

#include <nlohmann/json.hpp>

#include "engine/sprite.h"
#include "world/spray_can.h"

void Tint::take(const Colour& from) {
    colour = from;
    for (auto& part : parts) part->get<Sprite>()->colour = colour;
    if (auto can = get<SprayCan>()) can->canColour = colour;
}

Json Tint::captureState() const { return colour; }

void Tint::restoreState(const Json& state) { take(state.get<Colour>()); }
