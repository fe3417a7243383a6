#include "rewards/toy_store/toy_store.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "core/game_manager/game_manager.h"
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "engine/play.h"

namespace toy_store {

namespace {

/// A child with so many tickets and toys.
struct Visit : Play {
    Visit(int tickets, int toys, int inTray = 0)
        : Play("ToyStore", [=] {
              GameData data{.loadingMainmenuNotForVeryFirstTime = true};
              giveFirstRewards(data);
              data.avalableTicketCount = tickets;
              data.totalNumberOfActiveToy = toys;
              for (int id = 0; id < 56; id++) data.isPresentInScene[id] = id < inTray;
              SavedGame::save(data);
          }) {
        wait(0.5f);
    }
    static GameData& player() { return GameManager::instance->gameData; }
    static SceneManagerToyStoreGame& shop() { return *SceneManagerToyStoreGame::instance; }
    /// What the child would find if the app ended now.
    static std::pair<int, int> kept() {
        auto data = SavedGame::load();
        return {data.avalableTicketCount, data.totalNumberOfActiveToy};
    }
    void goToToys() {
        tap(shop().nextButton);
        waitFor([] { return shop().canTapOnToyBalloon; });
    }
    /// How often a toy is there, in the tray or in the list.
    int count(int id) const {
        int found = 0;
        for (auto& toy : findAll<Toy>(true)) found += toy->id == id;  // also one that is being eaten
        for (auto& toy : findAll<ListedToy>(true)) found += toy->id == id;
        return found;
    }
    int inTray() const { return static_cast<int>(all<Toy>().size()) - 1; }  // without the ball of the house
};
using Kept = std::pair<int, int>;

}  // namespace

TEST(ToyStore, PlaysFromTheTicketToTheToy) {
    Visit child(2, 3);
    auto& shop = Visit::shop();
    child.press(shop.ticketToTapCollider);
    child.moveTo(Vec2{-3, 2});
    child.lift();
    child.wait(2);
    EXPECT_FALSE(child.first<HeldTicket>());
    EXPECT_EQ(Visit::kept(), Kept(2, 3)) << "a ticket that is let go costs nothing";

    child.drag(shop.ticketToTapCollider, shop.punchingMachine->position() + Vec2{0, 2});
    child.tap(shop.punchingMachine);  // it still chews
    EXPECT_EQ(ToyShop::instance->tickles, 0);
    child.waitFor([&] { return ToyShop::instance->isTicklish; }, 3);
    while (!shop.canTapOnGiftBox) {
        child.tap(shop.punchingMachine);
        child.wait(1);
    }
    child.tap(shop.giftBoxes[0]);
    while (!shop.toyBalloon->object().isShown()) {
        EXPECT_EQ(Visit::kept(), Kept(2, 3)) << "who leaves now has lost nothing";
        child.wait(0.1f);
    }
    EXPECT_EQ(Visit::kept(), Kept(1, 4));

    child.waitFor([&] { return shop.canTapOnToyBalloon; }, 8);
    Vec2 home = findFirst<Glutton>()->position();
    child.tap(shop.toyBalloon);
    child.wait(3);
    EXPECT_EQ(child.count(3), 1);
    EXPECT_TRUE(SavedGame::load().isPresentInScene[3]);

    auto toys = child.all<Toy>();
    auto toy = *std::ranges::find(toys, 3, [](auto& one) { return one->id; });
    auto& tray = *child.first<ToyTray>();
    auto& glutton = tray.glutton;
    steerToAll(child);
    EXPECT_NE(glutton->position(), home) << "it drives along";
    child.waitFor([&] { return toy->isFree(); }, 5);
    EXPECT_EQ(glutton->position(), home);
    EXPECT_TRUE(tray.lamps[0]->isShown());
    child.wait(2);
    auto playmate = child.first<Playmate>();
    child.waitFor([&] { return toy->position().y < 3; });
    child.press(toy);
    child.moveTo(playmate->crown());
    child.wait(0.2f);
    child.lift();
    child.waitFor([&] { return toy->playmate == playmate; }, 1);
    child.waitFor([&] { return toy->isFree(); }, 3);
    child.tap(glutton);
    EXPECT_EQ(glutton->get<Animator>()->state(), "tickled");
    child.wait(1.5f);
    EXPECT_EQ(glutton->get<Animator>()->state(), "waiting") << "it has laughed enough";
    child.press(toy);
    child.moveTo(glutton->throat);
    child.wait(0.2f);
    child.lift();
    child.wait(1);
    EXPECT_TRUE(glutton->isEating);
    EXPECT_FALSE(toy->object().isShown());
    child.wait(1);
    child.tap(glutton);
    child.wait(0.6f);
    EXPECT_TRUE(toy->object().isShown()) << "it is tickled out again";
    child.waitFor([&] { return tray.isJuggling; }, 6);  // the third star
    child.wait(2);
    EXPECT_TRUE(toy->isInRing);
    for (auto& ball : child.all<Toy>()) {
        if (!ball || !ball->isGuest) continue;
        child.tap(ball->position());  // whatever lies in front there
        child.wait(0.5f);
    }
    steerToAll(child);
    child.waitFor([&] { return tray.isAtHome && !tray.curtain->isShown(); }, 12);
    child.wait(1);
    child.tap(glutton);
    child.waitFor([&] { return !tray.isJuggling; }, 8);
    EXPECT_EQ(child.inTray(), -1) << "all are on the shelf";
    for (int id = 0; id < 4; id++) EXPECT_EQ(child.count(id), 1) << id;
    EXPECT_FALSE(SavedGame::load().isPresentInScene[3]);
    child.wait(2);
    child.tap(tray.places[0]->child(0));
    child.wait(2);
    EXPECT_EQ(child.inTray(), 0) << "it comes down to play";
}

TEST(ToyStore, AToyThatIsThrownOutBeforeItsFirstRideIsInTheList) {
    constexpr int newest = 3;
    Visit child(0, newest);
    child.goToToys();
    child.wait(1);
    ToyBalloon::onFreed(newest, {0, 2});
    auto& tray = *child.first<ToyTray>();
    for (auto& toy : child.all<Toy>())
        if (toy->id == newest) toy->setPosition({0, -12});
    child.waitFor([&] { return !tray.isJuggling; }, 2);
    EXPECT_EQ(child.count(newest), 1);
}

TEST(ToyStore, ToysStayInTheTrayUntilTheyAreThrownOut) {
    Visit child(0, 24, 20);
    child.goToToys();
    child.wait(9);
    EXPECT_GE(child.inTray(), 18);
    int before = child.inTray();
    Ref<Toy> toy;
    for (auto& one : child.all<Toy>())
        if (one->id >= 0 && !touchableAt(one->get<Collider>()->bounds().middle()).empty() &&
            touchableAt(one->get<Collider>()->bounds().middle())[0] == Ref<Object>(&one->object()))
            toy = one;
    int id = toy->id;
    toy->setPosition({0, -12});
    child.wait(0.2f);
    int left = child.inTray();
    EXPECT_LT(left, before) << "another one may roll off behind it";
    EXPECT_FALSE(SavedGame::load().isPresentInScene[id]);
    EXPECT_EQ(child.count(id), 1);
    child.tap(child.first<ListedToy>());
    child.wait(2);
    EXPECT_GT(child.inTray(), left);
}

TEST(ToyStore, ToysThatDropInStayInTheTray) {
    for (int toys : {5, 12, 20}) {
        Visit child(0, toys, toys);
        child.goToToys();
        child.wait(static_cast<float>(toys) * 0.25f + 4);
        EXPECT_EQ(child.inTray(), toys);
    }
}

TEST(ToyStoreByChance, EachToyIsInTheTrayOrInTheList) {
    childPlays("ToyStore", 300);
    Visit child(3, 30, 15);
    child.goToToys();
    for (int i = 0; i < 500; i++) {
        child.drag(Vec2{randomFloat(-6, 6), randomFloat(-3.8f, 3.8f)}, Vec2{randomFloat(-6, 6), randomFloat(-3.8f, 3.8f)});
        child.wait(0.5f);
    }
    for (int id = 0; id < 30; id++) EXPECT_EQ(child.count(id), 1) << id;
}

}  // namespace toy_store
