#include "rewards/toy_store/toy_store.h"

#include <gtest/gtest.h>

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
    static ToyStoreGame& shop() { return *ToyStoreGame::instance; }
    /// What the child would find if the app ended now.
    static std::pair<int, int> kept() {
        auto data = SavedGame::load();
        return {data.avalableTicketCount, data.totalNumberOfActiveToy};
    }
    void goToToys() {
        tap(shop().toToys);
        waitFor([] { return shop().canPopBalloon; });
    }
    /// How often a toy is there, in the tray or in the list.
    int count(int id) const {
        int found = 0;
        for (auto& toy : all<Toy>()) found += toy->id == id;
        for (auto& toy : findAll<ListedToy>(true)) found += toy->id == id;
        return found;
    }
    int inTray() const { return static_cast<int>(all<Toy>().size()); }
};
using Kept = std::pair<int, int>;

}  // namespace

TEST(ToyStore, PlaysFromTheTicketToTheToy) {
    Visit child(2, 0);
    auto& shop = Visit::shop();
    child.press(shop.stand);
    child.moveTo(Vec2{-3, 2});
    child.lift();
    child.wait(2);
    EXPECT_FALSE(child.first<HeldTicket>());
    EXPECT_EQ(Visit::kept(), Kept(2, 0)) << "a ticket that is let go costs nothing";

    child.drag(shop.stand, shop.machine->position() + Vec2{0, 2});
    child.waitFor([&] { return shop.canOpenPresent; }, 4);
    child.tap(shop.presents[0]);
    while (!shop.balloon->object().isShown()) {
        EXPECT_EQ(Visit::kept(), Kept(2, 0)) << "who leaves now has lost nothing";
        child.wait(0.1f);
    }
    EXPECT_EQ(Visit::kept(), Kept(1, 1));

    child.waitFor([&] { return shop.canPopBalloon; }, 8);
    child.tap(shop.balloon);
    child.wait(3);
    EXPECT_EQ(child.count(0), 1);
    EXPECT_TRUE(SavedGame::load().isPresentInScene[0]);
}

TEST(ToyStore, TheWholeMachineTakesATicketAndATapCostsNone) {
    for (float height : {0.3f, 2.f, 4.2f}) {
        Visit child(1, 0);
        child.press(Visit::shop().stand);
        input::fingerMoved(0, mainCamera()->toScreen(Visit::shop().machine->position() + Vec2{0, height}));
        input::fingerUp(0);  // so fast that the ticket is never seen on its way
        child.wait(0.1f);
        EXPECT_EQ(Visit::shop().ticket->text, "0") << height;
    }
    Visit child(1, 0);
    Rect stand = Visit::shop().stand->bounds();
    child.tap(Vec2{stand.max.x - 0.05f, stand.middle().y});  // beside the machine
    child.wait(0.1f);
    EXPECT_EQ(Visit::shop().ticket->text, "1");
}

TEST(ToyStore, WithoutTicketsOnlyTheWayToTheToysCalls) {
    Visit child(0, 3);
    child.wait(8);
    EXPECT_EQ(Visit::shop().toToys->get<Animator>()->state(), "pulse");
    EXPECT_FALSE(Visit::shop().help->isShown());
    for (auto& present : Visit::shop().presents) EXPECT_EQ(present->state(), "sit") << "it cannot be had";
}

TEST(ToyStore, ToysStayInTheTrayUntilTheyAreThrownOut) {
    Visit child(0, 24, 20);
    child.goToToys();
    child.wait(9);
    EXPECT_GE(child.inTray(), 18);
    int before = child.inTray();
    Ref<Toy> toy;
    for (auto& one : child.all<Toy>())
        if (touchableAt(one->get<Collider>()->bounds().middle()) == &one->object()) toy = one;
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

TEST(ToyStore, TheHandLeadsBackToToysThatWereAllThrownOut) {
    Visit child(0, 2, 2);
    child.goToToys();
    child.wait(4);
    for (auto& toy : child.all<Toy>()) {
        child.tap(toy);
        toy->setPosition({0, -12});
    }
    child.wait(1);
    ASSERT_EQ(child.inTray(), 0);
    for (int taps = 0; taps < 2; taps++) {
        child.waitFor([] { return Visit::shop().help->isShown(); }, 8);
        child.tap(Visit::shop().help->next().thing);
        child.wait(1);
    }
    EXPECT_EQ(child.inTray(), 1);
}

TEST(ToyStore, ToysThatDropInStayInTheTray) {
    for (int toys : {5, 12, 20}) {
        Visit child(0, toys, toys);
        child.goToToys();
        child.wait(static_cast<float>(toys) * 0.25f + 4);
        EXPECT_EQ(child.inTray(), toys);
    }
}

TEST(ToyStore, WhatIsTappedAtTheEndOfTheListStaysInTheTray) {
    Visit child(1, 12, 3);
    child.drag(Visit::shop().stand, Visit::shop().machine->position() + Vec2{0, 2});
    child.waitFor([] { return Visit::shop().canOpenPresent; }, 4);
    child.tap(Visit::shop().presents[0]);
    child.waitFor([] { return Visit::shop().canPopBalloon; }, 8);
    child.wait(4);
    child.tap(child.first<ToyTray>()->showButton);
    child.wait(1);
    EXPECT_TRUE(Visit::shop().balloon) << "the list can be used before it is popped";
    for (int toys = 4; toys < 9; toys++) {
        Ref<ListedToy> last;
        for (auto& one : child.all<ListedToy>())
            if (one->position().x < 5.8f && (!last || one->position().x > last->position().x)) last = one;
        child.tap(last);
        child.wait(2);
        EXPECT_EQ(child.inTray(), toys);
    }
}

TEST(ToyStore, AToyPulledIntoTheFloorOfTheTrayLiesOnIt) {
    for (int toy = 0; toy < 8; toy++) {
        Visit child(0, 8);
        Visit::player().isPresentInScene[toy] = true;
        child.goToToys();
        child.wait(3);
        auto seen = child.first<Toy>()->get<Collider>();
        child.drag(seen, seen->bounds().middle() + Vec2{1, -1.8f});
        child.wait(2);
        ASSERT_EQ(child.inTray(), 1) << toy;
        EXPECT_GT(seen->bounds().min.y, -4) << toy;
    }
}

TEST(ToyStore, AllToysOfALongListAreSeenInTheTray) {
    Visit child(0, 40, 1);
    child.goToToys();
    child.wait(3);
    while (auto next = child.first<ListedToy>()) {
        child.tap(next);
        child.wait(1);
    }
    EXPECT_EQ(child.inTray(), 40);
    for (auto& toy : child.all<Toy>())
        EXPECT_TRUE(mainCamera()->view().holds(toy->get<Collider>()->bounds().middle())) << toy->id;
}

TEST(ToyStore, ToysFlyAsFarOnASlowTablet) {
    // The finger is heard of once in so many frames. Where it rests before it lifts, nothing is thrown, though it trembles.
    auto flight = [](int each, bool rests = false) {
        Visit child(0, 1, 1);
        child.goToToys();
        child.wait(4);
        auto toy = child.first<Toy>();
        Vec2 from = mainCamera()->toScreen(toy->get<Collider>()->bounds().middle()),
             way{from.x < screenWidth() / 2 ? 300.f : -300.f, 300};
        constexpr int length = 12;
        input::fingerDown(0, from);
        for (int frame = 1; frame <= length; frame++) {
            input::fingerMoved(0, from + way * (static_cast<float>(frame) / length));
            if (frame == length && !rests) input::fingerUp(0);
            if (frame % each == 0) child.wait(static_cast<float>(std::min(each, 3)) / 60);
        }
        if (rests) {
            child.wait(0.2f);
            input::fingerMoved(0, from + way + Vec2{2, 0});
            input::fingerUp(0);
            child.wait(0.02f);
        }
        float start = toy->position().x;
        child.wait(0.5f);
        return std::abs(toy->position().x - start);
    };
    float usual = flight(1);
    EXPECT_GT(usual, 1);
    EXPECT_NEAR(flight(4) / usual, 1, 0.8f);
    EXPECT_LT(flight(1, true), 0.3f);
}

TEST(ToyStore, AFoldedScreenCutsNoToy) {
    Visit child(0, 14, 14);
    setScreenWidth(2400);
    child.wait(0.1f);
    child.goToToys();
    child.wait(8);
    setScreenWidth(1440);
    child.wait(3);
    EXPECT_EQ(child.inTray(), 14);
    Rect view = mainCamera()->view();
    for (auto& toy : child.all<Toy>()) EXPECT_TRUE(view.holds(toy->get<Collider>()->bounds().middle())) << toy->id;
}

TEST(ToyStoreByChance, EachToyIsInTheTrayOrInTheList) {
    childPlays("ToyStore", 300);
    Visit child(3, 30, 15);
    child.goToToys();
    for (int i = 0; i < 500; i++) {
        child.drag(Vec2{randomFloat(-6, 6), randomFloat(-3.8f, 4.8f)}, Vec2{randomFloat(-6, 6), randomFloat(-3.8f, 4.8f)});
        child.wait(0.5f);
    }
    for (int id = 0; id < 30; id++) EXPECT_EQ(child.count(id), 1) << id;
}

}  // namespace toy_store
