#include "engine/collider.h"

#include "engine/visual.h"

namespace {

bool isWanted(const Collider& collider, const Query& query) {
    return collider.isWorking() && takesPart(collider.object()) &&
           (query.group.empty() || collider.object().group == query.group);
}

/// In the draw list a collider lies where its front-most picture lies, without one where its parent lies.
DrawPlace placeOf(const Collider& collider) {
    for (Object* at = &collider.object(); at; at = at->parent().get()) {
        DrawPlace best;
        bool found = false;
        for (auto& visual : at->allBelow<Visual>()) {
            auto owner = visual->object().getAbove<Collider>();
            if (at == &collider.object() && owner && &owner->object() != at) continue;  // it belongs to a nearer collider
            best = found ? std::max(best, drawPlace(*visual)) : drawPlace(*visual);
            found = true;
            if (at != &collider.object()) break;
        }
        if (found) return best;
    }
    return {.tree = treeOrder(collider.object())};
}

template <class Test>
std::vector<Ref<Collider>> found(const Query& query, Test test) {
    std::vector<std::pair<DrawPlace, Ref<Collider>>> hits;
    for (auto& one : findAll<Collider>())
        if (isWanted(*one, query) && test(*one)) hits.emplace_back(placeOf(*one), one);
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return b.first < a.first; });
    std::vector<Ref<Collider>> all;
    for (auto& [place, one] : hits) all.push_back(one);
    return all;
}

}  // namespace

const TypeInfo& Collider::type() {
    static const TypeInfo info{.name = "Collider"};
    return info;
}

bool Box::holds(Vec2 point) const {
    Vec2 at = object().world().inverse()(point) - offset;
    return std::abs(at.x) <= size.x / 2 && std::abs(at.y) <= size.y / 2;
}
Rect Box::bounds() const {
    const Affine& world = object().world();
    Vec2 half{std::abs(world.a) * size.x / 2 + std::abs(world.c) * size.y / 2,
              std::abs(world.b) * size.x / 2 + std::abs(world.d) * size.y / 2};
    return Rect::around(world(offset), half * 2);
}
bool Circle::holds(Vec2 point) const { return distance(object().world().inverse()(point), offset) <= radius; }
Rect Circle::bounds() const {
    const Affine& world = object().world();
    float grow = std::max(Vec2{world.a, world.b}.length(), Vec2{world.c, world.d}.length());
    return Rect::around(world(offset), Vec2{2, 2} * (radius * grow));
}

std::vector<Ref<Collider>> collidersAt(Vec2 point, const Query& query) {
    return found(query, [&](const Collider& one) { return one.holds(point); });
}
std::vector<Ref<Collider>> collidersInBox(Vec2 middle, Vec2 size, float, const Query& query) {
    return found(query, [&](const Collider& one) { return one.bounds().meets(Rect::around(middle, size)); });
}
std::vector<Ref<Collider>> collidersInCircle(Vec2 middle, float radius, const Query& query) {
    return found(query, [&](const Collider& one) { return one.bounds().meets(Rect::around(middle, {2 * radius, 2 * radius})); });
}
std::vector<Hit> castRay(Vec2, Vec2, float, const Query&) { return {}; }
