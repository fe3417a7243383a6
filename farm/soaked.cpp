#include "farm/soaked.h"

#include "engine/collider.h"

namespace farm {

void Soaked::wetIn(const Rect& box, Colour water, const Movable* dry) {
    for (auto& collider : collidersInBox(box.middle(), box.size())) {
        auto who = collider->get<Creature>();
        if (!who || who.get() == dry) continue;
        auto soaked = who->get<Soaked>();
        if (!soaked) {
            soaked = who->object().add<Soaked>();
            who->laugh();
        }
        soaked->water = water;
        soaked->rainedAt = gameSeconds();
    }
}

void Soaked::created() { dry = get<Figure>()->colour; }

void Soaked::frame() {
    auto figure = get<Figure>();
    bool isInRain = gameSeconds() - rainedAt < 0.3;
    wetness = std::clamp(wetness + frameSeconds() * (isInRain ? 1.2f : -0.2f), 0.f, 1.f);
    figure->colour = mix(dry, dry * mix(water, Colour{}, 0.2f), 0.85f * wetness);
    if (wetness == 0) remove();
}

void ShowerTap::frame() {
    Faucet::frame();
    if (isRunning() && !first()) Soaked::wetIn(Rect{position() + Vec2{-0.4f, 0.3f}, position() + Vec2{0.4f, 1.4f}}, water());
}

}  // namespace farm
