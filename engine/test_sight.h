#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/geometry.h"

/// How a colour looks to most people, and to the one boy in twelve who takes red for green: its place in CIELAB, where distances
/// are as large as they seem.
inline std::array<std::array<float, 3>, 3> seenByAll(const Colour& colour) {
    constexpr float eyes[3][3][3] = {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
                                     {{0.367f, 0.861f, -0.228f}, {0.280f, 0.673f, 0.047f}, {-0.012f, 0.043f, 0.969f}},
                                     {{0.152f, 1.053f, -0.205f}, {0.115f, 0.786f, 0.099f}, {-0.004f, -0.048f, 1.052f}}};
    auto light = [](float part) { return part < 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f); };
    auto bright = [](float part) { return part > 0.008856f ? std::cbrt(part) : 7.787f * part + 16 / 116.f; };
    float r = light(colour.r), g = light(colour.g), b = light(colour.b);
    std::array<std::array<float, 3>, 3> seen;
    for (int eye = 0; eye < 3; eye++) {
        float part[3];
        for (int i = 0; i < 3; i++)
            part[i] = std::clamp(eyes[eye][i][0] * r + eyes[eye][i][1] * g + eyes[eye][i][2] * b, 0.f, 1.f);
        float x = bright((0.4124f * part[0] + 0.3576f * part[1] + 0.1805f * part[2]) / 0.9505f);
        float y = bright(0.2126f * part[0] + 0.7152f * part[1] + 0.0722f * part[2]);
        float z = bright((0.0193f * part[0] + 0.1192f * part[1] + 0.9505f * part[2]) / 1.0888f);
        seen[eye] = {116 * y - 16, 500 * (x - y), 200 * (y - z)};
    }
    return seen;
}

constexpr float toldApart = 18;  ///< what children match by colour differs by more; red and green leaves do by 8

/// Between the two of these that are hardest to tell apart, for whoever finds it hardest.
inline float leastDifference(const std::vector<Colour>& colours) {
    float least = 1000;
    for (size_t i = 0; i < colours.size(); i++)
        for (size_t j = 0; j < i; j++) {
            auto a = seenByAll(colours[i]), b = seenByAll(colours[j]);
            for (int eye = 0; eye < 3; eye++)
                least = std::min(least, std::hypot(a[eye][0] - b[eye][0], a[eye][1] - b[eye][1], a[eye][2] - b[eye][2]));
        }
    return least;
}
