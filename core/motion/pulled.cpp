#include "core/motion/pulled.h"

#include <cmath>
#include <optional>

#include "engine/touch.h"

Routine Pulled::go(float way) {
    constexpr float alone = 8, friction = 1.6f, grip = 12;  // the last two in a second
    float side = way < 0 ? -1.f : 1.f, pace = 0;
    left = way;
    standstill.end();
    std::optional<float> before;
    while (left != 0) {
        float seconds = frameSeconds();
        if (isPointerDown() && seconds > 0) {
            float finger = pointer().position().x;
            float pulled = before ? std::clamp((finger - *before) * side * eager / seconds, 0.f, fastest) : 0;
            before = finger;
            pace += std::max(0.f, pulled - pace) * std::min(1.f, grip * seconds);
        } else {
            before.reset();
        }
        pace -= pace * std::min(1.f, friction * seconds);
        if (standstill.count() > patience) pace = std::max(pace, alone);
        float step = std::min(std::abs(left), pace * seconds);
        setPosition(position() + Vec2{side * step, 0});
        left = step == std::abs(left) ? 0 : left - side * step;
        co_await nextFrame();
    }
}

HelpingHand::Move Pulled::nextMove(Ref<Object> grip) {
    constexpr float reach = 6;
    if (!isGoing()) return {};
    return {grip, there.at(grip->position() + Vec2{left < 0 ? -reach : reach, 0})};
}
