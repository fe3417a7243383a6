#include "core/drag/finger_way.h"

#include <algorithm>

constexpr int kept = 2;  // frames; a slow device is silent for no more

void followWay(std::array<Vec2, 2>& way, int& silentFrames, Vec2 finger) {
    if (finger == way[1]) return void(silentFrames++);
    Vec2 before = silentFrames > kept ? Vec2{} : way[1] - way[0];
    Vec2 now = (finger - way[1]) * (static_cast<float>(kept) / static_cast<float>(silentFrames + 1));
    way = {finger - mix(before, now, 0.5f), finger};
    silentFrames = 0;
}

Vec2 lastWay(std::array<Vec2, 2> way, int silentFrames, Vec2 finger) {
    float left = finger == way[1] ? std::max(0.f, 1 - static_cast<float>(silentFrames) / static_cast<float>(kept)) : 1;
    followWay(way, silentFrames, finger);
    return (way[1] - way[0]) * left;
}
