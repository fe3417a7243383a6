#include "core/world/belt.h"

#include "engine/collider.h"

void Belt::frame() {
    time += frameSeconds();
    float round = seconds + gap;
    for (size_t i = 0; i < slots.size(); i++) {
        float at = std::fmod(time + round * static_cast<float>(i) / static_cast<float>(slots.size()), round);
        slots[i]->object().setShown(at <= seconds);
        slots[i]->setPosition(object().world()(mix(from, to, std::min(1.f, at / seconds))));
    }
}

void Reaches::dragged() {
    auto self = get<Movable>();
    if (!self || !self->isCarried()) return;
    Vec2 tip = nozzle ? nozzle->position() : self->middle();
    std::vector<Ref<Object>> near;
    for (auto& collider : collidersInCircle(tip, length))
        if (&collider->object() != &object()) near.push_back(&collider->object());
    for (auto& thing : near)
        if (thing) touches(*thing);
}

void Vessel::fill(const Colour& with, float amount) {
    float sum = std::min(10.f, level + amount);
    if (sum > 0) colour = mix(with, colour, level / sum);
    level = sum;
    show();
}

float Vessel::pour(float amount) {
    float given = std::min(level, amount);
    level -= given;
    show();
    return given;
}

void Vessel::show() {
    if (!content) return;
    content->fill = level / 10;
    content->colour = colour;
}
