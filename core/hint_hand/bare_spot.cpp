#include "core/hint_hand/bare_spot.h"

Ref<Object> BareSpot::at(Vec2 place) {
    if (!spot) spot = createObject("BareSpot");
    spot->setPosition(place);
    return spot;
}

Ref<Object> BareSpot::on(const Collider& thing, const std::vector<Object*>& marks, const std::function<bool(Vec2)>& isFree) {
    constexpr int steps = 12;
    Rect area = thing.bounds();
    Vec2 barest = area.middle();
    float farthest = -1;
    auto consider = [&](Vec2 place) {
        if (isFree && !isFree(place)) return;
        float nearest = 100;
        for (auto* mark : marks) nearest = std::min(nearest, distance(place, mark->position()));
        if (nearest <= farthest) return;
        farthest = nearest;
        barest = place;
    };
    consider(area.middle());
    for (int y = 1; y < steps; y++)
        for (int x = 1; x < steps; x++) {
            Vec2 place = area.min + area.size() * Vec2{static_cast<float>(x) / steps, static_cast<float>(y) / steps};
            if (thing.holds(place)) consider(place);
        }
    return at(barest);
}
