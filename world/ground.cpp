#include "world/ground.h"

#include "engine/collider.h"
#include "world/creature.h"
#include "world/world.h"

namespace {
constexpr float hiddenFeet = 0.7f;  ///< so far below the place that is meant, behind the hand that carries somebody

std::vector<Ground*>& grounds() {
    static std::vector<Ground*> all;
    return all;
}
}  // namespace

void Ground::enabled() { grounds().push_back(this); }
void Ground::disabled() { std::erase(grounds(), this); }
std::string Ground::mistakeInScene() const { return get<Collider>() ? "" : "ground needs a collider"; }
Rect Ground::area() const { return get<Collider>()->bounds(); }

Ref<Ground> Ground::at(Vec2 place) {
    Ground* found = nullptr;
    float smallest = 1e9f;
    for (Ground* one : grounds()) {
        Rect area = one->area();
        float size = area.size().x * area.size().y;
        if (area.holds(place) && size < smallest) found = one, smallest = size;
    }
    return found;
}

Ground::Landing Ground::on(Vec2 from, Vec2 to, std::optional<float> height) {
    if (height && to.y <= *height && to.y < from.y) {
        Vec2 place{to.x, *height};
        if (auto ground = at(place)) return {ground, place};
    }
    Landing found;
    auto further = height ? at({to.x, *height}) : nullptr;
    for (Ground* one : grounds()) {
        Rect area = one->area();
        if (to.x < area.min.x || to.x > area.max.x || to.y >= area.max.y || to.y >= from.y) continue;
        bool isFromAbove = from.y >= area.max.y;
        // It comes down further in front, also past a floor that leads there.
        if (further && area.holds({to.x, *height})) continue;
        if (further && !isFromAbove && area.min.y <= further->area().max.y) continue;
        if (!isFromAbove && to.y < area.min.y) continue;
        Vec2 place{to.x, isFromAbove ? area.max.y : to.y};
        if (!found.ground || place.y > found.place.y) found = {one, place};
    }
    if (found.ground) found.ground = at(found.place);
    return found;
}

Vec2 Ground::nearest(Vec2 place) {
    Vec2 best = place;
    float way = 1e9f;
    for (Ground* one : grounds()) {
        Rect area = one->area();
        Vec2 there{std::clamp(place.x, area.min.x, area.max.x),
                   std::clamp(place.y, std::min(area.min.y + 0.5f, area.max.y), area.max.y)};
        if (distance(there, place) < way) best = there, way = distance(there, place);
    }
    return best;
}

std::optional<float> Ground::rightAbove(Vec2 foot) {
    std::optional<float> found;
    for (Ground* one : grounds())
        if (Rect area = one->area(); foot.x >= area.min.x && foot.x <= area.max.x)
            if (float up = area.max.y - foot.y; up > 0 && up < hiddenFeet) found = std::max(found.value_or(-1e9f), area.max.y);
    return found;
}

Vec2 Ground::intoWater(Vec2 foot, Vec2 finger) {
    auto water = at(finger);
    if (!dynamic_cast<Water*>(water.get())) return foot;
    Rect area = water->area();
    Vec2 wet = area.shrunk(std::min(0.2f, area.size().y / 2)).nearest(foot);
    return distance(wet, foot) < hiddenFeet ? wet : foot;
}

std::optional<float> Ground::lowest(float x) {
    std::optional<float> found;
    for (Ground* one : grounds())
        if (Rect area = one->area(); x >= area.min.x && x <= area.max.x) found = std::min(found.value_or(1e9f), area.min.y);
    return found;
}

float Ground::before(Vec2 foot) { return std::max(foot.y - 0.05f, lowest(foot.x).value_or(-1e9f)); }

void Ground::caught(Movable&) {}

void Water::splash(Vec2 at) const {
    if (effect) World::effectAt(effect, at);
    World::soundFrom(sound, at);
}

/// What was made in play is gone, but whoever has hatched may bathe.
void Water::caught(Movable& thing) {
    splash(thing.position());
    if (thing.get<Spare>() && !thing.get<Creature>()) thing.destroy();
}

void Stands::created() { object().setDepth(World::depthAt(position().y)); }
