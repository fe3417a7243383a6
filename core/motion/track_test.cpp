#include "core/motion/track.h"

#include <gtest/gtest.h>

TEST(Track, LeadsRoundTheCornersThatTheLeaderTook) {
    Track track;
    track.begin({1, 1});
    EXPECT_EQ(track.behind(5), Vec2(1, 1)) << "nobody runs ahead of where it began";
    for (float x = 1; x < 4; x += 0.07f) track.goTo({x, 1});
    track.goTo({4, 1});
    track.goTo({4, 3});  // in one leap
    struct Case {
        float way;
        Vec2 place;
    };
    for (auto& one : std::vector<Case>{{0, {4, 3}}, {0.5f, {4, 2.5f}}, {2, {4, 1}}, {3, {3, 1}}, {9, {1, 1}}})
        EXPECT_LT(distance(track.behind(one.way), one.place), 0.12f) << one.way;
    EXPECT_NEAR(track.length(), 5, 0.01f);
    track.begin({0, 0});
    track.cameFrom({0, -2}, 2);
    track.cameFrom({-3, -2}, 1);  // as close behind as others, wherever it is
    EXPECT_LT(distance(track.behind(2), {0, -2}), 0.05f);
    EXPECT_LT(distance(track.behind(3), {-3, -2}), 0.05f);
}
