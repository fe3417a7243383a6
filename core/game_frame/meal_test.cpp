#include "core/game_frame/meal.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "engine/play.h"

TEST(Meal, TheChildHandsItOutAndWhoWaitsTooLongHelpsThemselves) {
    Play game("AppleBaskets");
    Ref<Object> vuv = game.first<Onlooker>();
    std::vector<Ref<Object>> foods;
    for (float x : {-2.f, 0.f, 2.f}) {
        foods.push_back(createObject("Food"));
        foods.back()->setPosition({x, 4});
    }
    auto meal = createObject("Meal")->add<Meal>();
    meal->run(meal->share(foods, {vuv}));
    game.wait(0.2f);
    game.tap(foods[1]);
    game.wait(0.5f);
    EXPECT_FALSE(foods[1]->isShown());
    EXPECT_EQ(vuv->get<Animator>()->state(), "eat");
    EXPECT_TRUE(foods[0]->isShown() && foods[2]->isShown()) << "the child is at work";
    game.wait(4);
    EXPECT_FALSE(foods[0]->isShown() || foods[2]->isShown());
}
