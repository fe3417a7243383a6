#include "world/tap_answer.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "engine/collider.h"
#include "engine/finger_holds.h"
#include "world/ground.h"
#include "world/world.h"

namespace {

bool isPlace(const Object& object) {
    if (object.get<Ground>()) return bool(object.get<Water>());
    if (object.get<Spot>() || object.get<Stands>() || object.get<TapAnswer>()) return true;
    return std::ranges::any_of(object.children(), [](auto& one) {
        return one->isShown() && !one->template get<Collider>() && !one->template get<Movable>() && isPlace(*one);
    });
}

/// What is seen of a place: it, or what it belongs to, but not a whole region.
Ref<Object> pictureOf(const Ref<Object>& place) {
    constexpr float region = 3;  // times as wide as the place
    auto seen = place;
    while (seen->parent() && seen->allBelow<Visual>().empty()) seen = seen->parent();
    auto collider = place->get<Collider>();
    return seen == place || seen->parent() || !collider || boundsOf(*seen).size().x < region * collider->bounds().size().x
               ? seen
               : nullptr;
}

}  // namespace

/// What can be let go there comes first, then the smallest of what is seen there.
Ref<Object> TapAnswers::placeAt(Vec2 point) {
    Ref<Object> found;
    for (auto& collider : collidersAt(point))
        if (!found && collider->object().wholeGroup() != "UI" && isPlace(collider->object())) found = &collider->object();
    float smallest = 1e9f;
    auto look = [&](Object& object) {
        if (object.wholeGroup() == "UI") return;
        Rect area = boundsOf(object);
        float size = area.size().x * area.size().y;
        if (area.holds(point) && size < smallest) found = &object, smallest = size;
    };
    if (!found) {
        for (auto& one : findAll<Stands>()) look(one->object());
        for (auto& one : findAll<TapAnswer>()) look(one->object());
    }
    return found;
}

void TapAnswers::answer(const Ref<Object>& place, Vec2 point) {
    if (auto water = place->get<Water>()) return water->splash(point);
    auto own = place->getAbove<TapAnswer>();
    float height = 0;
    if (auto seen = pictureOf(own ? Ref<Object>(&own->object()) : place)) {
        constexpr float most = 0.3f;  // units, so that houses do not jump
        Vec2 size = boundsOf(*seen).size();
        float strength = std::min(0.1f, most / std::max({size.x, size.y, 0.1f}));
        punchScale(seen, Vec2{strength, strength * -1.4f} * seen->localScale(), 0.4f);
        height = size.y;
    } else
        World::effectAt(objectTemplate("core/effects/pop"), point);
    World::soundFrom(own ? own->sound : height > 3 ? "boing-low" : "boing-small", point);
    if (own) own->onTap();
}

void TapAnswers::frame() {
    for (auto& finger : fingers()) {
        if (!World::instance->takesEachFinger && finger.id != pointer().id) continue;
        Vec2 point = finger.position();
        if (finger.isNew) {
            pressed.erase(finger.id);
            bool isHolding = bool(draggedBy(finger));  // what has ducked away from it already
            bool isFree = !isHolding && collidersAt(point, {.group = "UI"}).empty() && !touchableAt(point);
            if (isFree && !GameManager::instance->worldLock) pressed[finger.id] = placeAt(point);
        }
        if (!finger.isGone) continue;
        auto free = pressed.extract(finger.id);
        if (free.empty() || !finger.hasStayed) continue;
        if (free.mapped()) {
            answer(free.mapped(), point);
            continue;
        }
        World::effectAt(objectTemplate("core/effects/spark"), point);
        World::soundFrom("click", point);
    }
}
