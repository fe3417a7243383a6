#include "games/vehicles/parade.h"

#include "engine/camera.h"
#include "engine/motion.h"

std::vector<ParadePlace> inARow(size_t count, Vec2 middle, float roomForOne, float largest) {
    constexpr float besides = 1;
    float size = std::min(largest, (mainCamera()->view().size().x - besides) / (roomForOne * static_cast<float>(count)));
    std::vector<ParadePlace> row;
    for (size_t i = 0; i < count; i++) {
        float toTheRight = static_cast<float>(count - 1) / 2 - static_cast<float>(i);
        row.push_back({middle + Vec2{toTheRight * roomForOne * size, 0}, size});
    }
    return row;
}

Routine parade(std::vector<Ref<Object>> vehicles, std::vector<ParadePlace> places, float from) {
    constexpr float way = 1.3f;
    for (size_t i = 0; i < vehicles.size(); i++) {
        auto& one = vehicles[i];
        auto [at, size] = places.at(i);
        one->setLocalScale(one->localScale() * size);
        one->setPosition(at + Vec2{from, 0});
        one->show();
        motion::move(one, at, way);
    }
    co_await seconds(way);
    for (auto& one : vehicles) motion::jump(one, one->position(), 0.5f, 2, 0.8f);
}
