#include "core/game_frame/shared_cake.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "engine/play.h"

TEST(SharedCake, IsEatenUpByItsGuests) {
    Play game("AppleBaskets");
    Ref<Object> vuv = game.first<Onlooker>();
    auto cake = copyAt(objectTemplate("core/game_frame/shared_cake"), {0, -3})->get<SharedCake>();
    std::vector<Ref<Object>> guests{vuv};
    cake->run(cake->feed(guests));
    game.wait(0.2f);
    EXPECT_EQ(vuv->get<Animator>()->state(), "eat");
    game.wait(3.5f);
    EXPECT_EQ(cake->object().localScale().x, 0);

    auto large = copyAt(objectTemplate("core/game_frame/shared_cake"), {0, -3})->get<SharedCake>();
    large->rest = 0.75f;
    large->run(large->feed(guests));
    game.wait(3.7f);
    EXPECT_NEAR(large->object().localScale().x, 0.75f, 0.001f);
}

TEST(SharedCake, EachTouchLetsThemBite) {
    Play game("AppleBaskets");
    auto cake = copyAt(objectTemplate("core/game_frame/shared_cake"), {0, 0})->get<SharedCake>();
    cake->object().add<Box>()->size = {3, 3};
    cake->patience = 20;
    std::vector<Ref<Object>> guests{game.first<Onlooker>()};
    cake->run(cake->feed(guests));
    game.wait(1);
    float before = cake->object().localScale().x;
    game.wait(2);
    EXPECT_EQ(cake->object().localScale().x, before) << "they wait for the child";
    game.tap(cake);
    game.wait(0.5f);
    EXPECT_LT(cake->object().localScale().x, before);
}
