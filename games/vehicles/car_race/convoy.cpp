#include "games/vehicles/car_race/convoy.h"

#include "engine/figure.h"
#include "engine/line_drawing.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

namespace {
constexpr float first = 3.6f, apart = 2.6f;  // from the middle of the car, where that has its full size
float sizeOfCar() { return Race::instance->cars.back()->object().localScale().x; }
}  // namespace

float Convoy::length() const {
    return wagons.empty() ? 0 : (first + apart * (static_cast<float>(wagons.size()) - 0.5f)) * sizeOfCar();
}

Ref<Animator> Convoy::take(const std::string& figure) {
    auto one = copy(wagon, this);
    auto rider = one->getBelow<Figure>();
    rider->become(figure);
    wagons.push_back(one);
    lanes.push_back(2);
    lateFrame();
    copyAt(objectTemplate("core/effects/puff"), one->position());
    return rider->get<Animator>();
}

const Convoy::Mark& Convoy::markAt(float x) const {
    auto mark = std::ranges::find_if(track, [x](auto& one) { return one.place.x <= x; });
    return mark == track.end() ? track.back() : *mark;
}

void Convoy::lateFrame() {
    constexpr float step = 0.05f, longest = 20;
    if (!Race::instance || Race::instance->cars.empty()) return;
    auto& car = *Race::instance->cars.back();
    if (track.empty() || car.position().x >= track.front().place.x + step)
        track.push_front({car.position(), car.object().localTurn(), car.laneNo});
    while (track.front().place.x - track.back().place.x > longest) track.pop_back();
    float size = sizeOfCar();
    constexpr Vec2 bar{1.4f, 0.38f}, back{-1, 0.38f}, bumper{-1.3f, 0.9f};
    for (size_t i = 0; i < wagons.size(); i++) {
        float x = car.position().x - (first + apart * static_cast<float>(i)) * size;
        auto& mark = markAt(x);
        wagons[i]->setPosition({x, mark.place.y});
        wagons[i]->setLocalTurn(mark.turn);
        wagons[i]->setLocalScale(size);
        if (lanes[i] != mark.lane) shiftOrder(wagons[i], mark.lane == 2 ? laneGap : -laneGap);
        lanes[i] = mark.lane;
        Vec2 ahead = i == 0 ? car.object().world()(bumper) : wagons[i - 1]->world()(back);
        wagons[i]->getBelow<LineDrawing>()->points = {bar, wagons[i]->world().inverse()(ahead)};
    }
}

}  // namespace car_race
