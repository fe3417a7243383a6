#include "core/hint_hand/bare_spot.h"

Ref<Object> BareSpot::at(Vec2 place) {
    if (!spot) spot = createObject("BareSpot");
    spot->setPosition(place);
    return spot;
}

Ref<Object> BareSpot::among(const std::vector<Vec2>& places, const std::vector<Object*>& marks) {
    Vec2 barest = places.at(0);
    float farthest = -1;
    for (Vec2 place : places) {
        float nearest = 100;
        for (auto* mark : marks) nearest = std::min(nearest, distance(place, mark->position()));
        if (nearest <= farthest) continue;
        farthest = nearest;
        barest = place;
    }
    return at(barest);
}

Ref<Object> BareSpot::on(const Collider& thing, const std::vector<Object*>& marks, const std::function<bool(Vec2)>& isFree) {
    constexpr int steps = 12;
    Rect area = thing.bounds();
    std::vector<Vec2> places;
    if (!isFree || isFree(area.middle())) places.push_back(area.middle());
    for (int y = 1; y < steps; y++)
        for (int x = 1; x < steps; x++) {
            Vec2 place = area.min + area.size() * Vec2{static_cast<float>(x) / steps, static_cast<float>(y) / steps};
            if (thing.holds(place) && (!isFree || isFree(place))) places.push_back(place);
        }
    if (places.empty()) return at(area.middle());
    return among(places, marks);
}
