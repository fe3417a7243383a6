#include "world/follow_hen.h"

#include "engine/animator.h"
#include "world/ground.h"
#include "world/in_sight.h"

float FollowHen::wayToHen() const { return hen && !isBelow(hen->object(), object()) ? hen->position().x - position().x : 0; }

void FollowHen::jump(int side) { get<Movable>()->letGo({jumpSpeed.x * static_cast<float>(side), jumpSpeed.y}); }

void FollowHen::frame() {
    constexpr float leash = 2;  // farther away she is missed
    constexpr float beside = 0.01f;
    auto self = get<Movable>();
    bool isFree = !self->isCarried() && !self->isFalling() && !self->spot();
    float way = wayToHen();
    bool misses = hen && (hen->isCarried() || isRunning || std::abs(way) > leash);
    bool runs = isFree && misses && std::abs(way) > gap + beside;
    if (isFree && std::abs(way) > 0.1f) self->face(way > 0);
    if (runs) {
        float step = std::min(speed * frameSeconds(), std::abs(way) - gap);
        setPosition(position() + Vec2{way > 0 ? step : -step, 0});
        if (!Ground::at(position())) return self->letGo();
    }
    if (runs != isRunning) run(runs);
}

void FollowHen::run(bool runs) {
    isRunning = runs;
    auto self = get<Movable>();
    if (auto animator = get<Animator>(); animator && !self->isCarried() && !self->spot()) animator->play(runs ? "run" : "idle");
}
