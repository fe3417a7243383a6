#include "core/game_frame/touch_each.h"

#include <algorithm>

#include "engine/collider.h"

Routine TouchEach::go(std::vector<Ref<Object>> things, std::function<void(Ref<Object>)> part) {
    constexpr float touched = 1.9f;
    left = std::move(things);
    does = std::move(part);
    standstill.end();
    nextAt = patience;
    for (auto& thing : left) {
        if (!thing->get<Collider>()) thing->add<Box>()->size = Vec2{touched, touched} / std::abs(thing->scale().y);
        thing->get<Collider>()->setOn(true);
        auto waiting = thing->get<WaitsForTouch>();  // from an earlier time
        (waiting ? waiting : thing->add<WaitsForTouch>())->by = this;
    }
    co_await until([this] { return left.empty(); });
}

void TouchEach::touch(Ref<Object> thing) {
    if (std::erase(left, thing) == 0) return;
    thing->get<Collider>()->setOn(false);
    does(thing);
}

void TouchEach::frame() {
    constexpr float apart = 0.6f;
    if (left.empty()) return;
    float stood = standstill.count();
    if (stood == 0) nextAt = patience;
    if (stood < nextAt) return;
    nextAt += apart;
    touch(left.front());
}
