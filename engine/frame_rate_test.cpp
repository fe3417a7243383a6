#include "engine/frame_rate.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(FrameRate, CountsWhatIsDrawnInRealTime) {
    Play game("AppleBaskets");
    FrameRate::toggle();
    auto shown = findFirst<FrameRate>();
    shown->seconds = 0.01f;
    game.waitFor([&] { return !shown->text->text.empty(); }, 60);
    EXPECT_GT(std::stoi(shown->text->text), 0);
    game.wait(0.5f);
    FrameRate::toggle();
    game.wait(0.1f);
    EXPECT_FALSE(shown);
}
