#include "core/drag/beside_buttons.h"

#include <algorithm>

#include "engine/camera.h"
#include "engine/interface/button.h"

static Vec2 wayToFree(const Collider& thing, bool mustBeSeen) {
    constexpr float finger = 1.5f, step = 0.1f, farthest = 8;
    constexpr int directions = 16;
    Rect whole = thing.bounds(), view = mainCamera()->view();
    Vec2 middle = whole.middle(), size{std::min(whole.size().x, finger), std::min(whole.size().y, finger)};
    auto isFree = [&](Vec2 place) {
        return std::ranges::none_of(collidersInBox(place, size, 0, {.group = "UI"}),
                                    [](auto& one) { return bool(one->template get<Button>()); });
    };
    if (isFree(middle) && (!mustBeSeen || view.holds(middle))) return {};
    for (float far = step; far < farthest; far += step)
        for (int i = 0; i < directions; i++) {
            Vec2 way = turned({far, 0}, 360.f / directions * static_cast<float>(i));
            Vec2 place = middle + way, corner = size / 2;
            if (view.holds(place - corner) && view.holds(place + corner) && isFree(place)) return way;
        }
    return {};
}

Vec2 wayFromButtons(const Collider& thing) { return wayToFree(thing, false); }
Vec2 wayIntoReach(const Collider& thing) { return wayToFree(thing, true); }
