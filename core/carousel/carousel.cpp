/*
 * Moves the seats round an ellipse and derives their place, size, facing and depth from time.
 * frame draws pace towards speed, adds it to time and calls place. started must come first, as it
 * notes the horses' positions, to which place adds the rise.
 */
#include "core/carousel/carousel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

std::string Carousel::mistakeInScene() const {
    for (auto& seat : seats)
        if (!seat->child("Pole") || !seat->child("Horse")) return seat->name + " needs a Pole and a Horse";
    return "";
}

void Carousel::started() {
    for (auto& seat : seats) horses.push_back(seat->child("Horse")->localPosition());
    pace = speed;
    // A sixteenth of a round is 22.5 degrees; with four seats they stand at 22.5, 112.5 and so on,
    // clear of 90 and 270.
    time = seconds / 16;  // nobody stands edgeways
    place();
}

void Carousel::frame() {
    constexpr float slowly = 0.5f;
    // Asked to stop while a horse is turning, it creeps on until that one is broad again.
    float wanted = speed == 0 && isEdgeways() ? slowly : speed;
    if (pace == 0 && wanted == 0) return;
    // Pace changes by at most 2 a second, so from 1 to 0 takes half a second.
    pace += std::clamp(wanted - pace, -2 * frameLength, 2 * frameLength);
    time += pace * frameLength;
    place();
}

/// A horse that is about to turn back would stand there as thin as its pole.
bool Carousel::isEdgeways() const {
    return std::ranges::any_of(seats, [](auto& seat) {
        Vec2 size = seat->localScale();
        return std::abs(size.x) < 0.99f * size.y;
    });
}

void Carousel::place() {
    constexpr float round = 2 * std::numbers::pi_v<float>, narrowest = 0.65f;  // a horse never is as thin as its pole
    for (size_t i = 0; i < seats.size(); i++) {
        float angle = round * (time / seconds + static_cast<float>(i) / static_cast<float>(seats.size()));
        float nearness = std::cos(angle);  // 1 in front, -1 behind
        float size = 0.74f + 0.11f * nearness;
        auto& seat = *seats[i];
        seat.setLocalPosition({reach.x * std::sin(angle), -reach.y * nearness});
        // The sign of nearness mirrors the seat on its way back. The width shrinks only where
        // nearness is below 1/12, and never under 0.65 of the height.
        seat.setLocalScale({size * std::copysign(std::clamp(std::abs(nearness) * 12, narrowest, 1.f), nearness), size});
        seat.setLocalDepth(-0.01f * nearness);
        seat.child("Pole")->setLocalScale({1, 1.37f + 0.21f * nearness});
        // Neighbours swing in opposite directions, each between -0.1 and 0.25.
        float rise = 0.075f + (i % 2 ? 0.175f : -0.175f) * std::cos(round * time / 5);
        seat.child("Horse")->setLocalPosition(horses[i] + Vec2{0, rise});
    }
}
