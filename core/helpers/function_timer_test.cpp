#include "core/helpers/function_timer.h"

#include <gtest/gtest.h>

class TimerOwner : public Component {
public:
    COMPONENT(TimerOwner, Component)
    int calls = 0;
    FunctionTimer timer{[this] { calls++; }, 1};
    void frame() override { timer.step(); }
};

TEST(FunctionTimer, CallsOnceWhenItsTimeIsUpAndAgainWhenStartedAnew) {
    game::reset();
    auto wait = [](int frames) {
        while (frames--) game::step();
    };
    auto owner = createObject("Owner")->add<TimerOwner>();
    auto count = [&] { owner->calls++; };
    wait(50);
    owner->timer.start(count, 1);  // counts from here
    wait(50);
    EXPECT_EQ(owner->calls, 0);
    wait(200);
    EXPECT_EQ(owner->calls, 1);
    owner->timer.start(count, 1);
    wait(70);
    EXPECT_EQ(owner->calls, 2);
    owner->timer.start(count, 1);
    owner->timer.stop();
    wait(70);
    EXPECT_EQ(owner->calls, 2);
    game::reset();
}
