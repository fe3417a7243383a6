/*
 * Checks that what a function captured is gone by the time its result can be had.
 */
#include "engine/background.h"

#include <gtest/gtest.h>

TEST(Background, WorkLetsGoOfWhatItHeldThoughItsResultIsKept) {
    auto large = std::make_shared<int>(3);
    std::weak_ptr<int> seen = large;
    std::shared_future<int> result = inBackground([large = std::move(large)] { return *large + 1; });
    EXPECT_EQ(result.get(), 4);
    EXPECT_TRUE(seen.expired());
}
