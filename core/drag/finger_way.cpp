#include "core/drag/finger_way.h"

#include <algorithm>

constexpr float kept = 2, rest = 3;  // frames; a slow device is silent for less than a rest

void followWay(std::array<Vec2, 2>& way, int& silentFrames, Vec2 finger) {
    if (finger == way[1]) return void(silentFrames++);
    auto silence = static_cast<float>(silentFrames);
    Vec2 before = silence < rest ? way[1] - way[0] : Vec2{}, now = (finger - way[1]) * (kept / (silence + 1));
    way = {finger - mix(before, now, 0.5f), finger};
    silentFrames = 0;
}

Vec2 lastWay(std::array<Vec2, 2> way, int silentFrames, Vec2 finger) {
    float left = finger == way[1] ? std::max(0.f, 1 - static_cast<float>(silentFrames) / rest) : 1;
    followWay(way, silentFrames, finger);
    return (way[1] - way[0]) * left;
}
