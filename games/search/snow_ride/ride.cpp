#include "games/search/snow_ride/ride.h"

#include <cmath>

#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "games/search/snow_ride/snow_ride.h"

namespace snow_ride {

namespace {

SceneManagerFixSlideAndSnowRide& game() { return *SceneManagerFixSlideAndSnowRide::instance; }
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
    way = x;
    course->carry(object(), x, isTumbling);
}

void Sledge::push(float seconds) {
    float x = way;
    if (isMove && game().isArrow && velocity < topSpeed) velocity += game().speed * seconds;
    if (course->isLeap(x))
        velocity = std::max(velocity, leastInAir);
    else
        velocity -= (gravity * course->slope(x) + friction * velocity) * seconds;
    velocity = std::max(0.f, velocity);
}

void Sledge::frame() {
    if (!game().isArrow) return;
    float before = way;
    push(frameSeconds());
    float now = before + velocity * frameSeconds();
    for (auto& point : findAll<CoursePoint>()) {
        float x = point->position().x;
        if (x <= before || x > now) continue;
        point->passed();
        if (!game().isArrow) now = x;
    }
    if (!isFlying) isTumbling = isMove;
    place(now);
    if (snow) snow->rate = course->isLeap(now) ? 0 : velocity * 3;
    if (std::exchange(isFlying, course->isLeap(now)) == isFlying) return;
    if (isFlying) {
        charAnim->play("drive_happy");
        play(game().leapSound);
    } else {
        play(game().landSound);
        copyAt(objectTemplate("core/effects/puff"), position());
        punchScale(this, {0.12f, -0.18f}, 0.4f);
    }
}

// ---- Who comes along

Routine Companion::join(Ref<Sledge> first) {
    constexpr float apart = 2.3f, flying = 0.9f, high = 3.4f;
    object().show();
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 1.6f});
    behind = apart * static_cast<float>(++first->companions) + 0.3f;
    Vec2 from = position();
    auto fly = [this, first, from](float share) {
        Vec2 to = first->course->way(first->way - behind);
        setPosition(mix(from, to, share) + Vec2{0, 4 * high * share * (1 - share)});
    };
    co_await seconds(0.5f);
    co_await number(0, 1, flying, fly).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), position());
    leader = first;
}

void Companion::frame() {
    if (!leader) return;
    float way = leader->way - behind;
    if (!leader->course->isLeap(way)) isTumbling = leader->isTumbling;
    leader->course->carry(object(), way, isTumbling);
}

// ---- The camera

Tween CameraController::zoom(float size, float seconds) { return zoomTo(get<Camera>(), size, seconds); }

constexpr float aboveSlider = 1;  // so that hats are seen in full

/// Those who come along are seen, too, and little of the bare snow below.
Vec2 CameraController::besideSlider() const {
    constexpr float ahead = 2, closest = 3;
    float back = 0.7f * static_cast<float>(slider->companions), rise = 0.5f * std::max(0.f, get<Camera>()->size - closest);
    return slider->course->way(slider->way) + Vec2{ahead - back, aboveSlider + rise};
}

Routine CameraController::zoomIn() {
    zoom(orthographicSizeMultiplier, camSpeed).ease(Ease::linear);
    co_await move(this, camZoomIn, 0.8f).ease(Ease::sineInOut);
}

Routine CameraController::zoomOut() {
    zoom(camZoomOutSize, camSpeed).ease(Ease::sineInOut);
    co_await move(this, besideSlider(), 0.8f).ease(Ease::sineInOut);
}

void CameraController::showStop(float size, float rise) {
    zoom(size, 0.6f).ease(Ease::sineInOut);
    move(this, besideSlider() + Vec2{0, rise - aboveSlider}, 0.6f).ease(Ease::sineInOut);
}

void CameraController::lateFrame() {
    if (game().isArrow)
        castCamera();
    else
        lag = position() - besideSlider();
}

/// 3 at rest, 5 at full speed.
void CameraController::castCamera() {
    auto camera = get<Camera>();
    float size = std::clamp(std::abs(slider->velocity) / 15 * 2 + 3, 3.f, 5.f);
    constexpr float pace = 4;  // a second
    camera->size += (size - camera->size) * pace * frameSeconds();
    lag = lag * (1 - pace * frameSeconds());
    object().setPosition(besideSlider() + lag);
}

}  // namespace snow_ride
