#include "games/vehicles/car_line/convoy.h"

namespace car_line {

void Convoy::begin(std::vector<Ref<Car>> nextCars) {
    constexpr float away = 9;
    cars = std::move(nextCars);
    trace.clear();
    number(delay = away, 0, 1.2f, [this](float rest) { delay = rest; }).ease(Ease::quadOut);
}

void Convoy::lateFrame() {
    constexpr float apart = 4.3f, leap = 2;  // who is put somewhere else begins anew there
    if (cars.empty()) return;
    auto& first = *cars.front();
    Pose now{first.position(), first.object().turn()};
    float step = trace.empty() ? leap : distance(now.place, trace.back().place);
    if (step >= leap)
        trace = {now};
    else if (step > 0.02f)
        trace.push_back(now);
    Vec2 size = first.object().localScale();
    for (size_t i = 1; i < cars.size(); i++) {
        Pose pose = behind(apart * size.x * static_cast<float>(i) + delay);
        cars[i]->object().setLocalScale(size);
        cars[i]->object().setPosition(pose.place);
        cars[i]->object().setTurn(pose.turn);
    }
}

/// So far back on the way of the first one, which has come straight from the left.
Convoy::Pose Convoy::behind(float way) const {
    for (size_t i = trace.size() - 1; i > 0; i--) {
        float step = distance(trace[i].place, trace[i - 1].place);
        if (step >= way) return {mix(trace[i].place, trace[i - 1].place, way / step), trace[i].turn};
        way -= step;
    }
    return {trace.front().place - Vec2{way, 0}};
}

}  // namespace car_line
