#include "core/drag/finger_way.h"

#include <algorithm>

constexpr float kept = 2;  // frames

void followWay(std::array<Vec2, 2>& way, int& silentFrames, Vec2 finger) {
    if (finger == way[1]) return void(silentFrames++);
    Vec2 now = (finger - way[1]) * (kept / static_cast<float>(silentFrames + 1));
    way = {finger - mix(way[1] - way[0], now, 0.5f), finger};
    silentFrames = 0;
}

Vec2 lastWay(std::array<Vec2, 2> way, int silentFrames, Vec2 finger) {
    float left = finger == way[1] ? std::max(0.f, 1 - static_cast<float>(silentFrames) / kept) : 1;
    followWay(way, silentFrames, finger);
    return (way[1] - way[0]) * left;
}
