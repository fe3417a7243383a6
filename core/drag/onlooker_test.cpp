#include "core/drag/onlooker.h"

#include <gtest/gtest.h>

#include "engine/play.h"

TEST(Onlooker, WhoIsTappedGoesOnWithWhatItDid) {
    Play game("AppleBaskets");
    auto vuv = game.first<Onlooker>();
    auto animator = vuv->get<Animator>();
    struct Case {
        std::string doing, answer;
    } cases[] = {{"dance", "giggle"}, {"idle", "giggle"}, {"walk", "walk"}};
    for (auto& one : cases) {
        animator->play(one.doing);
        game.wait(0.5f);
        game.tap(vuv);
        EXPECT_EQ(animator->state(), one.answer);
        game.wait(3);
        EXPECT_EQ(animator->state(), one.doing);
    }
    animator->play("dance");
    game.tap(vuv);
    animator->play("wave");  // the game goes on meanwhile
    game.wait(3);
    EXPECT_EQ(animator->state(), "idle");
}
