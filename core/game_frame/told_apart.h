#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "engine/geometry.h"

/// For tests of games in which only its colour tells where a thing belongs. One boy in twelve sees no difference between red and
/// green that are equally light: to him, too, all colours of a game have to look different.
class EyesOfChildren {
public:
    static void expectToldApart(const std::vector<Colour>& colours) {
        constexpr float clear = 15;  // where 2 is the least that anybody sees
        for (auto& eyes : kinds)
            for (size_t i = 0; i < colours.size(); i++)
                for (size_t j = 0; j < i; j++)
                    EXPECT_GT(difference(seen(colours[i], eyes), seen(colours[j], eyes)), clear)
                        << "colours " << j + 1 << " and " << i + 1 << " look the same to some children";
    }

private:
    using Three = std::array<float, 3>;
    using Eyes = std::array<Three, 3>;
    static constexpr std::array<Eyes, 3> kinds{{
        {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}},
        {{{0.367f, 0.861f, -0.228f}, {0.28f, 0.673f, 0.047f}, {-0.012f, 0.043f, 0.969f}}},    // without green
        {{{0.152f, 1.053f, -0.205f}, {0.115f, 0.786f, 0.099f}, {-0.004f, -0.048f, 1.052f}}},  // without red
    }};

    static Three times(const Eyes& rows, const Three& light) {
        Three result;
        for (size_t i = 0; i < 3; i++)
            result[i] = std::max(0.f, rows[i][0] * light[0] + rows[i][1] * light[1] + rows[i][2] * light[2]);
        return result;
    }
    /// In CIELAB, where equal distances are equal differences.
    static Three seen(const Colour& colour, const Eyes& eyes) {
        constexpr Eyes toXyz{{{0.434f, 0.376f, 0.19f}, {0.213f, 0.715f, 0.072f}, {0.018f, 0.109f, 0.873f}}};  // white is 1 1 1
        auto [x, y, z] =
            times(toXyz, times(eyes, {std::pow(colour.r, 2.2f), std::pow(colour.g, 2.2f), std::pow(colour.b, 2.2f)}));
        return {116 * std::cbrt(y) - 16, 500 * (std::cbrt(x) - std::cbrt(y)), 200 * (std::cbrt(y) - std::cbrt(z))};
    }
    static float difference(const Three& a, const Three& b) { return std::hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]); }
};
