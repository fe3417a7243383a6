#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "engine/play.h"

namespace doggy_cookies {

TEST(DoggyCookies, PlaysToItsReward) {
    Play game("DoggyCookies");
    auto& kitchen = *game.first<SceneManagerDoggyCookie>();
    game.waitFor([&] { return kitchen.isRollerActive; });
    game.press(kitchen.roller);
    for (int i = 0; i < 20 && kitchen.isRollerActive; i++) game.moveTo(Vec2{0, i % 2 ? -4.f : 0.f});
    game.lift();
    EXPECT_EQ(kitchen.dough->localScale().x, 1);

    auto cutter = [&] {
        for (auto& one : game.all<CookieCutterDrag>())
            if (!one->isDropped) return one;
        return Ref<CookieCutterDrag>();
    };
    for (Vec2 place : {Vec2{-2.3f, -1.4f}, {-2.2f, -1.5f}, {0.4f, -2.9f}, {2.4f, -2.6f}, {0.2f, -1.1f}, {2.2f, -1.2f}}) {
        game.drag(cutter(), place);
        game.wait(0.7f);
    }
    ASSERT_EQ(kitchen.positionIndex, 6);
    EXPECT_FALSE(cutter()) << "each shape is cut twice";
    for (auto& one : kitchen.storeRawCookie)
        for (auto& other : kitchen.storeRawCookie)
            EXPECT_TRUE(one == other || distance(one->position(), other->position()) > 1.2f) << "they lie side by side";

    game.waitFor([&] { return kitchen.storeRawCookie[0]->get<Box>()->isOn(); });
    for (auto& cookie : kitchen.storeRawCookie) game.drag(cookie, game.first<TrayPlace>());
    for (auto flag : {&SceneManagerDoggyCookie::isReady, &SceneManagerDoggyCookie::isComplete}) {
        game.waitFor([&] { return kitchen.*flag; });
        game.tap(kitchen.oven);
        for (; kitchen.isBaking; game.wait(0.5f)) game.tap(kitchen.oven);  // a child that cannot wait
    }
    game.waitFor([&] { return kitchen.tray->get<Box>()->isOn(); });
    game.tap(kitchen.tray);
    game.waitFor([&] { return !kitchen.flying.empty(); });
    while (!kitchen.flying.empty()) {
        game.tap(kitchen.flying.front());
        game.wait(0.4f);
    }

    game.waitFor([&] { return kitchen.toppingsMenuBar->isActive(); });
    auto cookie = kitchen.storeRawCookie[0];
    game.drag(game.first<ToppingMaker>(), cookie->child("Top"));
    ASSERT_TRUE(game.first<ToppingsDrag>()->isDropped);
    game.drag(game.first<ToppingsDrag>(), kitchen.storeRawCookie[4]->position() + Vec2{0, 0.6f});
    EXPECT_EQ(game.first<ToppingsDrag>()->object().parent(), kitchen.storeRawCookie[4]) << "a topping can move to another cookie";
    auto makers = game.all<ToppingMaker>();
    for (size_t i : {0, 1, 2, 3, 5}) {
        game.drag(makers[i], kitchen.storeRawCookie[i]->position() + Vec2{0, 0.6f});
        game.wait(0.3f);
    }

    game.tap(kitchen.dogIcon->child(0));
    game.wait(1);
    game.press(cookie);
    game.moveTo(Vec2{3, 1});
    game.wait(0.7f);
    game.moveTo(kitchen.dog);  // it has come along the table
    game.lift();
    float beside = 0;
    for (; kitchen.eatenCount == 0; game.wait(0.05f)) beside = std::abs(cookie->position().x - kitchen.dog->position().x);
    EXPECT_LT(beside, 0.3f) << "it ends in its mouth";
    game.tap(kitchen.toppingsButton->child(0));
    game.wait(1.5f);
    game.tap(kitchen.dogIcon->child(0));
    game.wait(1);
    EXPECT_EQ(game.all<DecoratedCookie>().size(), 5u) << "what was not eaten waits for the next visit";
    while (auto next = game.first<DecoratedCookie>()) {
        game.drag(next, kitchen.dog);
        game.wait(0.7f);
    }
    game.waitFor([&] { return kitchen.giant->object().isShown(); });
    game.wait(2);
    for (int bite = 0; bite < 2; bite++) {
        game.tap(kitchen.giant);
        game.wait(0.6f);
    }
    touchAll(game);
    game.waitFor("MiniGame");
}

TEST(DoggyCookies, NothingIsCutBesideTheDough) {
    Play game("DoggyCookies");
    auto& kitchen = *game.first<SceneManagerDoggyCookie>();
    kitchen.dough->setPosition({0, -2});
    kitchen.showShapeBox();
    auto cutter = game.first<CookieCutterDrag>();
    game.drag(cutter, Vec2{6, -3});
    EXPECT_EQ(kitchen.positionIndex, 0);
    game.waitFor([&] { return cutter->get<Box>()->isOn(); });
    game.drag(cutter, kitchen.dough);
    EXPECT_EQ(kitchen.positionIndex, 1);
}

TEST(DoggyCookies, TheHandComesBackToWhoeverLetGoOnce) {
    Play game("DoggyCookies");
    auto& kitchen = *game.first<SceneManagerDoggyCookie>();
    game.waitFor([&] { return kitchen.isRollerActive; });
    game.tap(kitchen.roller);
    EXPECT_FALSE(kitchen.hand->object().isShown());
    game.waitFor([&] { return kitchen.hand->object().isShown(); }, 6);
}

TEST(DoggyCookiesByChance, AnyChildCanPlayIt) { childPlays("DoggyCookies", 600); }

}  // namespace doggy_cookies
