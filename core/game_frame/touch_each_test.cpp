#include "core/game_frame/touch_each.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(TouchEach, EachGoesOnceWhenItIsTouchedOrWhenNobodyTouchesIt) {
    Play game("AppleBaskets");
    std::vector<Ref<Object>> things;
    for (float x : {-2.f, 0.f, 2.f}) {
        things.push_back(createObject("Thing"));
        things.back()->setPosition({x, 4});
    }
    std::vector<Ref<Object>> gone;
    auto touchEach = createObject("Last")->add<TouchEach>();
    touchEach->run(touchEach->go(things, [&](Ref<Object> one) { gone.push_back(one); }));
    game.wait(0.2f);
    game.tap(things[1]);
    game.tap(Vec2{0, 4});
    EXPECT_EQ(gone, std::vector{things[1]});
    game.wait(4);
    EXPECT_EQ(gone, (std::vector{things[1], things[0], things[2]}));
}
