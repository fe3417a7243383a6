#include "engine/curve.h"

#include <gtest/gtest.h>

TEST(Curves, FlowThroughTheirKeysAndNeverPastThem) {
    Curve hop({{0, 0}, {0.2f, -1}, {0.5f, 8}, {0.6f, 9}, {1, 0}}, 1, false);
    float lowest = 0, highest = 0;
    for (float time = 0; time <= 1; time += 0.01f) {
        lowest = std::min(lowest, hop.at(time));
        highest = std::max(highest, hop.at(time));
    }
    EXPECT_NEAR(lowest, -1, 1e-3);
    EXPECT_NEAR(highest, 9, 1e-3);
    EXPECT_GT((hop.at(0.51f) - hop.at(0.49f)) / 0.02f, 10) << "it only passes the key at 0.5";
    EXPECT_EQ(hop.at(5), 0);

    Curve swing({{0, 3}, {0.5f, -3}, {1, 3}}, 1, true);
    EXPECT_NEAR(swing.at(0.999f), swing.at(0), 0.01f);
    Curve wheel({{0, 0}, {1, 360, Ease::linear}}, 1, true);
    EXPECT_NEAR(wheel.at(0.75f), 270, 1e-3) << "after a full turn it begins anew";
    Curve shown({{0.2f, 1}, {0.6f, 0}}, 1, true, Curve::Way::stepped);
    EXPECT_EQ(shown.at(0.1f), 0);
    EXPECT_EQ(shown.at(0.59f), 1);
    Curve lamp({{0.2f, 0}, {0.6f, 1}, {1, 0}}, 1, true, Curve::Way::stepped);
    EXPECT_EQ(lamp.at(0.1f), 0) << "what the end says also holds from the start, up to the first key";
}
