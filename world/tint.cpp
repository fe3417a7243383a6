#include "world/tint.h"

#include "engine/sprite.h"
#include "world/spray_can.h"

void Tint::take(const Colour& from) {
    colour = from;
    for (auto& part : parts) part->get<Sprite>()->colour = colour;
    if (auto can = get<SprayCan>()) can->canColour = colour;
}
