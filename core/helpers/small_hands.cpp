#include "core/helpers/small_hands.h"

#include "engine/camera.h"

Vec2 tappedPlace() {
    const Finger& finger = touchingFinger();
    return finger.hasStayed ? mainCamera()->toWorld(finger.start) : finger.position();
}

bool isTappedAnywhere() {
    constexpr uint64_t together = 9;  // frames
    static uint64_t last = 0;
    auto comesDown = [](auto& finger) { return finger.isNew && !finger.holdsGlass; };
    auto isDown = [](auto& finger) { return !finger.isNew && !finger.isGone && !finger.holdsGlass; };
    if (!isPointerPressed() && std::ranges::none_of(fingers(), comesDown)) return false;
    bool isSoonAfter = frameCount() > last && frameCount() - last < together;
    if (isSoonAfter && std::ranges::any_of(fingers(), isDown)) return false;
    last = frameCount();
    return true;
}
