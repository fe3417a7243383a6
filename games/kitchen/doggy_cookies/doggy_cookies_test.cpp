#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace doggy_cookies {

TEST(DoggyCookies, PlaysToItsReward) {
    Play game("DoggyCookies");
    auto& kitchen = *game.first<DoggyCookiesGame>();
    game.waitFor([&] { return kitchen.canRoll; });
    game.press(kitchen.roller);
    for (int i = 0; i < 20 && kitchen.canRoll; i++) game.moveTo(Vec2{0, i % 2 ? -4.f : 0.f});
    game.lift();
    EXPECT_EQ(kitchen.dough->localScale().x, 1);

    auto cutterFor = [&](bool fits) {
        for (auto& cutter : game.all<CookieCutter>())
            if ((cutter->id == game.first<CookieMark>()->id) == fits) return cutter;
        return Ref<CookieCutter>();
    };
    EXPECT_TRUE(kitchen.hand->object().isShown());
    game.press(cutterFor(false));
    EXPECT_FALSE(kitchen.hand->object().isShown()) << "who carries it needs no hand in the way";
    game.moveTo(game.first<CookieMark>());
    game.lift();
    EXPECT_EQ(kitchen.cutCount, 0) << "each mark needs the cutter of its shape";
    game.wait(2);
    for (int cut = 1; cut <= 6; cut++) {
        game.drag(cutterFor(true), game.first<CookieMark>());
        EXPECT_EQ(kitchen.cutCount, cut);
        if (cut < 6) game.wait(1);
    }
    for (int taps = 0; taps < 10; taps++) game.tap(game.first<CookieCutter>());
    game.wait(1);
    EXPECT_FALSE(kitchen.cutterPanel->isShown()) << "the cutters leave, also below a finger that taps on";

    game.waitFor([&] { return kitchen.cookies[0]->get<Box>()->isOn(); });
    for (auto& cookie : kitchen.cookies) game.drag(cookie, game.first<TrayPlace>());
    for (auto flag : {&DoggyCookiesGame::isFilled, &DoggyCookiesGame::isBaked}) {
        game.waitFor([&] { return kitchen.*flag; });
        game.tap(kitchen.oven);
    }
    game.waitFor([&] { return kitchen.tray->get<Box>()->isOn(); });
    game.tap(kitchen.tray);

    game.waitFor([&] { return kitchen.toppingPanel->isActive(); });
    game.wait(1);
    auto cookie = kitchen.cookies[0];
    game.drag(game.first<ToppingMaker>(), cookie->child("Top"));
    ASSERT_TRUE(game.first<CookieTopping>()->isDropped);
    game.drag(game.first<CookieTopping>(), kitchen.cookies[4]->child("Top"));
    EXPECT_EQ(game.first<CookieTopping>()->object().parent(), kitchen.cookies[4]) << "a topping can move to another cookie";

    game.tap(kitchen.dogButton->child(0));
    game.wait(1);
    game.drag(cookie, kitchen.dog);
    game.waitFor([&] { return kitchen.eatenCount == 1; });
    game.drag(kitchen.cookies[2], Vec2{4, -1});
    game.tap(kitchen.toppingButton->child(0));
    game.wait(1.5f);
    EXPECT_FALSE(kitchen.cookies[2]->get<Box>()->isOn()) << "it has come back to its plate to be decorated";
    EXPECT_FALSE(kitchen.dogButton->isShown()) << "it was sent away so that something more is put on";
    game.drag(game.first<ToppingMaker>(), kitchen.cookies[1]->child("Top"));
    game.tap(kitchen.dogButton->child(0));
    game.wait(1);
    EXPECT_EQ(game.all<DecoratedCookie>().size(), 5u) << "what was not eaten waits for the next visit";
    while (auto next = game.first<DecoratedCookie>()) {
        game.drag(next, kitchen.dog);
        game.wait(0.7f);
    }
    game.waitFor("MiniGame");
}

TEST(DoggyCookies, TheHandComesBackToWhoeverLetGoOnce) {
    Play game("DoggyCookies");
    auto& kitchen = *game.first<DoggyCookiesGame>();
    game.waitFor([&] { return kitchen.canRoll; });
    game.tap(kitchen.roller);
    EXPECT_FALSE(kitchen.hand->object().isShown());
    game.waitFor([&] { return kitchen.hand->object().isShown(); }, 6);
}

TEST(DoggyCookiesByChance, AnyChildCanPlayIt) { childPlays("DoggyCookies", 600); }

}  // namespace doggy_cookies
