/*
 * Takes and gives back random rectangles in a square of 512 for 20000 rounds, and checks that each
 * new one lies inside and overlaps none of the others, that more than half of the area ends up in
 * use, and that nothing is left when all are given back.
 */
#include "engine/shelves.h"

#include <gtest/gtest.h>

#include <random>

namespace {

TEST(Shelves, KeepThingsApartAndUseTheRoomAgain) {
    struct Box {
        Shelves::Spot spot;
        int width, height;
    };
    constexpr int side = 512;
    Shelves shelves(side);
    std::vector<Box> all;
    std::mt19937 luck(1);
    auto upTo = [&](int most) { return static_cast<int>(luck() % most) + 1; };
    for (int i = 0; i < 20000; i++) {
        int width = upTo(90), height = upTo(90);
        if (auto spot = shelves.take(width, height)) {
            ASSERT_TRUE(spot->x >= 0 && spot->y >= 0 && spot->x + width <= side && spot->y + height <= side);
            for (auto& other : all)
                ASSERT_FALSE(spot->x < other.spot.x + other.width && other.spot.x < spot->x + width &&
                             spot->y < other.spot.y + other.height && other.spot.y < spot->y + height);
            all.push_back({*spot, width, height});
        } else {
            // `all` is not empty here, as an empty square has room for 90 by 90.
            std::swap(all[luck() % all.size()], all.back());
            shelves.giveBack(all.back().spot);
            all.pop_back();
        }
    }
    int taken = 0;
    for (auto& one : all) taken += one.width * one.height;
    EXPECT_GT(taken, side * side / 2);
    for (auto& one : all) shelves.giveBack(one.spot);
    EXPECT_TRUE(shelves.isEmpty());
    EXPECT_TRUE(shelves.take(side, side));
}

}  // namespace
