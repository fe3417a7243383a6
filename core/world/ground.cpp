/*
 * Finds where things can lie and land. Enabled grounds stand in one shared list, which the
 * searches go through; they compare the bounds of the colliders, not their exact outlines. What is
 * caught by water makes a splash of effect and sound there, and some things are destroyed by it.
 */
#include "core/world/ground.h"

#include "core/world/world.h"
#include "engine/collider.h"

namespace {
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
        // Of overlapping grounds the smallest wins, so a small one on top of a large one can still
        // be hit.
        if (area.holds(place) && size < smallest) found = one, smallest = size;
    }
    return found;
}

Ground::Landing Ground::on(Vec2 from, Vec2 to, std::optional<float> height) {
    // Already at or below its height, it lands at that height: to.y 1 with height 2 gives y 2, if
    // there is ground.
    if (height && to.y <= *height) {
        Vec2 place{to.x, *height};
        if (auto ground = at(place)) return {ground, place};
    }
    Landing found;
    for (Ground* one : grounds()) {
        Rect area = one->area();
        if (to.x < area.min.x || to.x > area.max.x || to.y >= area.max.y || to.y >= from.y) continue;
        bool isFromAbove = from.y >= area.max.y;
        if (height && area.holds({to.x, *height})) continue;  // it comes down further in front
        if (!isFromAbove && to.y < area.min.y) continue;
        // From y 5 to 1 over an area from 0 to 3 it stops at the upper edge, 3; starting at 2,
        // inside, it gets to 1.
        Vec2 place{to.x, isFromAbove ? area.max.y : to.y};
        // The highest place is the first one met on the way down.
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
        Vec2 there{std::clamp(place.x, area.min.x, area.max.x), area.max.y};
        if (distance(there, place) < way) best = there, way = distance(there, place);
    }
    return best;
}

void Ground::caught(Movable&) {}

void Water::caught(Movable& thing) {
    if (effect) copyAt(effect, thing.position());
    World::soundFrom(sound, thing.position());
    if (thing.get<AutoGenerateItemClickChecker>()) thing.destroy();
}

void Stands::created() { object().setDepth(World::depthAt(position().y)); }
