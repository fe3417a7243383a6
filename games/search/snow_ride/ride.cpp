#include "games/search/snow_ride/ride.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "games/search/snow_ride/snow_ride.h"

namespace snow_ride {

namespace {

constexpr float topSpeed = 13;   // no push beyond it
constexpr float gain = 9;        // by a push, each second
constexpr float leastInAir = 5;  // who flies arrives
constexpr float gravity = 7, friction = 0.3f;

}  // namespace

// ---- What lies on the course

void Booster::started() { object().setTurn(game().sledge->course->steepness(position().x)); }

void Booster::passed() {
    game().sledge->velocity *= 1.5f;
    play(game().boostSound, {.overlaps = true});
    punchScale(this, {0.2f, 0.6f}, 0.4f);
}

void SnowHeap::passed() {
    if (std::exchange(isFlat, true)) return;
    game().sledge->velocity *= 0.75f;
    copyAt(objectTemplate("core/effects/puff"), game().sledge->position());
}

void StopPoint::passed() {
    if (std::exchange(hasActed, true)) return;
    game().sledge->velocity = 0;
    game().stopAt(object());
}

// ---- The sledge

void Sledge::place(float x) {
    object().setPosition(course->way(x));
    float steep = course->steepness(x), turn = object().turn();
    constexpr float pace = 0.25f;  // of the way, each frame: it tips over an edge softly
    object().setTurn(turn + (steep - turn) * pace);
}

void Sledge::push(float seconds) {
    float x = position().x;
    if (isPushed && game().canRide && velocity < topSpeed) velocity += gain * seconds;
    if (course->isLeap(x))
        velocity = std::max(velocity, leastInAir);
    else
        velocity -= (gravity * course->slope(x) + friction * velocity) * seconds;
    velocity = std::max(0.f, velocity);
}

void Sledge::frame() {
    if (!game().canRide) return;
    float before = position().x;
    push(frameSeconds());
    float now = before + velocity * frameSeconds();
    for (auto& point : findAll<CoursePoint>()) {
        float x = point->position().x;
        if (x <= before || x > now) continue;
        point->passed();
        if (!game().canRide) now = x;
    }
    place(now);
    if (snow) snow->rate = course->isLeap(now) ? 0 : velocity * 3;
    if (std::exchange(isFlying, course->isLeap(now)) == isFlying) return;
    if (isFlying) {
        animator->play("drive_happy");
        play(game().leapSound);
    } else {
        play(game().landSound);
        copyAt(objectTemplate("core/effects/puff"), position());
        punchScale(this, {0.12f, -0.18f}, 0.4f);
    }
}

// ---- The camera

Tween RideCamera::zoom(float size, float seconds) {
    auto camera = get<Camera>();
    return number(camera->size, size, seconds, [camera](float to) { camera->size = to; });
}

constexpr float leastSize = 3, mostSize = 5;  // of the view, at rest and at full speed
constexpr float aboveSledge = 1;              // so that hats are seen in full

Vec2 RideCamera::besideSledge() const { return sledge->position() + Vec2{2, aboveSledge}; }

Routine RideCamera::zoomIn() {
    zoom(mostSize, 0.5f).ease(Ease::linear);
    co_await move(this, repairPlace, 0.8f).ease(Ease::sineInOut);
}

Routine RideCamera::zoomOut() {
    zoom(leastSize, 0.5f).ease(Ease::sineInOut);
    co_await move(this, besideSledge(), 0.8f).ease(Ease::sineInOut);
}

void RideCamera::showStop(float size, float rise) {
    zoom(size, 0.6f).ease(Ease::sineInOut);
    move(this, besideSledge() + Vec2{0, rise - aboveSledge}, 0.6f).ease(Ease::sineInOut);
}

void RideCamera::lateFrame() {
    if (game().canRide)
        follow();
    else
        lag = position() - besideSledge();
}

void RideCamera::follow() {
    auto camera = get<Camera>();
    float size = std::min(mix(leastSize, mostSize, sledge->velocity / 15), mostSize);
    constexpr float pace = 4;  // a second
    camera->size += (size - camera->size) * pace * frameSeconds();
    lag = lag * (1 - pace * frameSeconds());
    object().setPosition(besideSledge() + lag);
}

}  // namespace snow_ride
