/*
 * Calls friends and sends them home at awkward moments in real games: before they set out,
 * halfway, while the screen changes its width and while they are tapped. Place, size and state
 * afterwards show what was remembered.
 */
#include "core/drag/joins_in.h"

#include <gtest/gtest.h>

#include "core/drag/onlooker.h"
#include "core/scene_components/screen.h"
#include "engine/animator.h"
#include "engine/play.h"

TEST(JoinsIn, FriendsComeOnceAndGoHome) {
    Play game("AppleBaskets");
    Ref<Object> vuv = game.first<Onlooker>();
    Vec2 home = vuv->position();
    vuv->setLocalScale({-1, 1});
    auto guest = vuv->get<JoinsIn>();
    guest->place = {1, 2};
    guest->size = 1.5f;
    auto isAt = [&](Vec2 place, float size) {
        game.wait(2);
        EXPECT_NEAR(distance(vuv->position(), place), 0, 1e-3);
        EXPECT_NEAR(distance(vuv->localScale(), Vec2(-size, size)), 0, 1e-3) << "it looks where it looked before";
    };

    JoinsIn::call();
    JoinsIn::sendHome();  // before it has set out
    isAt(home, 1);

    JoinsIn::call();
    game.wait(0.5f);
    // The second call must not take the halfway point for `home`; `isAway` is already set, so
    // `join` returns at once.
    JoinsIn::call();  // on its way
    isAt({1, 2}, 1.5f);
    JoinsIn::sendHome();
    isAt(home, 1);
}

TEST(JoinsIn, OnlyTheirHomeLiesElsewhereWhenAPhoneIsFolded) {
    Play game("WashingMachine");
    setScreenWidth(1440);
    game.wait(0.1f);
    auto guest = game.first<JoinsIn>();
    Vec2 home = guest->position();
    JoinsIn::call();
    game.wait(2);
    // Widened while the friend is away, so it must stay at `place` and only the home to which it
    // returns may move.
    setScreenWidth(2400);
    game.wait(0.1f);
    EXPECT_NEAR(distance(guest->position(), guest->place), 0, 1e-3);
    JoinsIn::sendHome();
    game.wait(2);
    EXPECT_NEAR(distance(guest->position(), guest->get<OnWideScreen>()->place), 0, 1e-3);
    setScreenWidth(1440);
    game.wait(0.1f);
    EXPECT_NEAR(distance(guest->position(), home), 0, 1e-3);
}

TEST(JoinsIn, ATapStopsNobodyWhoComesOrDances) {
    Play game("AppleBaskets");
    auto vuv = game.first<Onlooker>();
    vuv->get<JoinsIn>()->state = "dance";
    auto& does = vuv->get<Animator>()->state;
    JoinsIn::call();
    game.wait(0.3f);
    game.tap(vuv);
    EXPECT_EQ(does(), "happy") << "who is on its way does not slide";
    // Long enough to arrive. From then on a tap may play the giggle, and the dance has to come
    // back after it.
    game.wait(2);
    game.tap(vuv);
    EXPECT_EQ(does(), "giggle");
    game.wait(3);
    EXPECT_EQ(does(), "dance");
}
