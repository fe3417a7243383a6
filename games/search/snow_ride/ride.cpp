#include "games/search/snow_ride/ride.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "games/search/snow_ride/snow_ride.h"

namespace snow_ride {

namespace {

constexpr float topSpeed = 13;   // no push beyond it
constexpr float leastInAir = 5;  // who flies arrives
constexpr float gravity = 7, friction = 0.3f;

}  // namespace

// ---- What lies on the course

void BoosterPoint::started() { object().setTurn(game().slider->course->steepness(position().x)); }

void BoosterPoint::passed() {
    game().slider->velocity *= game().boost;
    play(game().move, {.overlaps = true});
    punchScale(this, {0.2f, 0.6f}, 0.4f);
}

void StopPoint::passed() {
    if (std::exchange(hasActed, true)) return;
    if (!stop) {
        game().slider->velocity *= 1 - std::min(1.f, decelerationRate * frameLength);
        copyAt(objectTemplate("core/effects/puff"), game().slider->position());
        return;
    }
    game().slider->velocity = 0;
    game().sliderPosCount++;
    run(stopCameraFollow());
}

Routine StopPoint::stopCameraFollow() {
    game().isArrow = false;
    constexpr float isNear = 5;
    if (game().puzzlePoint.back()->position().x <= position().x + isNear) {
        game().onEndStop();
        co_return;
    }
    co_await seconds(0.2f);
    game().spawnToyObject();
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
    if (isMove && game().isArrow && velocity < topSpeed) velocity += game().speed * seconds;
    if (course->isLeap(x))
        velocity = std::max(velocity, leastInAir);
    else
        velocity -= (gravity * course->slope(x) + friction * velocity) * seconds;
    velocity = std::max(0.f, velocity);
}

void Sledge::frame() {
    if (!game().isArrow) return;
    float before = position().x;
    push(frameSeconds());
    float now = before + velocity * frameSeconds();
    for (auto& point : findAll<CoursePoint>()) {
        float x = point->position().x;
        if (x <= before || x > now) continue;
        point->passed();
        if (!game().isArrow) now = x;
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

constexpr float aboveSlider = 1;  // so that hats are seen in full

Vec2 RideCamera::besideSlider() const { return slider->position() + Vec2{2, aboveSlider}; }

Routine RideCamera::zoomIn() {
    zoom(orthographicSizeMultiplier, camSpeed).ease(Ease::linear);
    co_await move(this, camZoomIn, 0.8f).ease(Ease::sineInOut);
}

Routine RideCamera::zoomOut() {
    zoom(camZoomOutSize, camSpeed).ease(Ease::sineInOut);
    co_await move(this, besideSlider(), 0.8f).ease(Ease::sineInOut);
}

void RideCamera::showStop(float size, float rise) {
    zoom(size, 0.6f).ease(Ease::sineInOut);
    move(this, besideSlider() + Vec2{0, rise - aboveSlider}, 0.6f).ease(Ease::sineInOut);
}

void RideCamera::lateFrame() {
    if (game().isArrow)
        castCamera();
    else
        lag = position() - besideSlider();
}

/// 3 at rest, 5 at full speed.
void RideCamera::castCamera() {
    auto camera = get<Camera>();
    float size = std::clamp(std::abs(slider->velocity) / 15 * 2 + 3, 3.f, 5.f);
    constexpr float pace = 4;  // a second
    camera->size += (size - camera->size) * pace * frameSeconds();
    lag = lag * (1 - pace * frameSeconds());
    object().setPosition(besideSlider() + lag);
}

}  // namespace snow_ride
