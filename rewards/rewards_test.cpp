/*
 * Plays the way from a won reward to its use, driving real scenes through children built on Play.
 * The first test puts an unseen badge into the save and follows it into the house twice, once from
 * the island and once through the chest. The second collects a gift after a mini game, walks to
 * its house, uses the gift there and then starts that house again to see what was kept. Both get
 * their starting state from a save written in the callback handed to Play, because a constructor
 * body runs only after Play itself is built.
 */
#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/tap_invitation.h"
#include "core/mini_game/closing_scene.h"
#include "core/mini_game/pop/balloon.h"
#include "core/packs/reward_packs.h"
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "core/scene_components/screen.h"
#include "engine/play.h"
#include "engine/test_device.h"
#include "engine/window.h"
#include "home/home_screen/home_screen.h"
#include "home/home_screen/props.h"
#include "home/sub_menu/category_menu.h"
#include "rewards/dress_up/dress_up.h"
#include "rewards/gifts/reward_collect_manager.h"
#include "rewards/pizza_making/pizza_making.h"
#include "rewards/room_decoration/room_decoration.h"
#include "rewards/toy_store/toy_store.h"

namespace {

constexpr int treasures = 4;  // the island
// A badge, the object name of its door on the island and the scene behind that door. The chest has
// no door, so its cards are matched by the scene name instead.
struct House {
    Badge badge;
    const char *door, *scene;
};

/// A child that has just won something for this house.
struct Winner : Play {
    Winner(const char* menu, Badge badge)
        : Play(menu, [=] {
              GameData data{.loadingMainmenuNotForVeryFirstTime = true};
              giveFirstRewards(data);
              data.timesPlayed = 1;
              // The enum value is the index of the flag; at() throws if the list is too short
              // instead of writing past its end.
              data.showRewardNotification.at(static_cast<size_t>(badge)) = true;
              SavedGame::save(data);
          }) {}
    // A missing badge counts as off, and one that is there must also have its sprite switched on.
    bool hasBadge(const Ref<Object>& thing) const {
        auto badge = thing->getBelow<RewardBadge>();
        return badge && badge->get<Sprite>()->isOn();
    }
    /// The house opens, and there is nothing new any more.
    void enter(const Ref<Object>& way, const char* scene) {
        tap(way);
        waitFor(scene);
        wait(1);
        // Reads the save, not the running game, and compares the whole list: the flag set for this
        // house must be cleared and no other raised.
        EXPECT_EQ(SavedGame::load().showRewardNotification, std::vector<bool>(4)) << scene;
    }
};

/// A child that wins a thing for this house and follows its badge there.
struct Finder : Play {
    explicit Finder(const House& house, const std::function<void(GameData&)>& before)
        : Play("MiniGame", [&] {
              GameData data{.loadingMainmenuNotForVeryFirstTime = true};
              giveFirstRewards(data);
              data.timesPlayed = 1;
              data.rewardCollectCount = 3;
              // Runs after the first rewards are given, so that its counts replace theirs.
              before(data);
              SavedGame::save(data);
          }) {
        waitFor([] { return RewardPacks::instance->gifts != nullptr; });
        // Called directly, so no balloon has to be popped; the wait above makes sure the gifts
        // exist by then.
        CountsAsPopped::onAllGone();
        waitFor([&] { return first<RewardCollectManager>() != nullptr; });
        wait(0.5f);
        tap(first<RewardCollectManager>()->box);
        waitFor([] { return ClosingScene::instance->gameOverPanel->isShown(); });
        GameManager::instance->goToScene("0_HomeScreen");
        waitFor("0_HomeScreen");
        GameManager::instance->selectedMenuId = treasures;
        HomeScreen::instance->showIsland();
        wait(1);
        tap(findObject(house.door));
        waitFor(house.scene);
        wait(1);
    }
    /// What the hand shows.
    void doNext() {
        // A hint without a goal becomes a tap, one with a goal a drag.
        auto help = first<HelpingHand>();
        waitFor([&] { return help->next().thing != nullptr; });
        auto [thing, goal] = help->next();
        if (!goal) return tap(thing);
        press(thing);
        // The hint is asked for again before each move, so the drag ends as soon as the hand
        // points at something else. The limit of 80 moves keeps an unchanging hint from hanging
        // the test.
        for (int i = 0; i < 80 && help->next().thing == thing; i++) moveTo(goal);
        lift();
    }
    /// The thing that hops because it is new, once its list has come to rest there.
    Ref<Gift> newest() {
        Ref<Gift> found;
        waitFor([&] {
            // There is no break, so if several gifts hop, the last one is taken.
            for (auto& gift : all<Gift>())
                if (gift->get<TapInvitation>()) found = gift;
            return found != nullptr;
        });
        wait(6);
        return found;
    }
};

constexpr int enough = 100;  // of all that is not to be won

}  // namespace

TEST(Rewards, BadgesLeadFromTheIslandAndFromTheChestToWhatIsNew) {
    for (auto& [badge, door, scene] :
         {House{Badge::pizza, "Pizzeria", "PizzaMaking"}, House{Badge::toys, "ToyShop", "ToyStore"},
          House{Badge::dresses, "DressingRoom", "DressUp"}, House{Badge::rooms, "PlayHouse", "RoomDecoration"}}) {
        {
            Winner child("0_HomeScreen", badge);
            GameManager::instance->selectedMenuId = treasures;
            HomeScreen::instance->showIsland();
            child.wait(1);
            EXPECT_TRUE(child.hasBadge(findObject(door))) << door;
            child.enter(findObject(door), scene);
        }
        // Needs a save of its own, since entering from the island has already cleared the flag.
        Winner child("newsubmenuandroid", badge);
        auto& menu = *CategoryMenu::instance;
        child.wait(1);
        EXPECT_TRUE(child.hasBadge(menu.chest));
        child.tap(menu.chest);
        child.wait(1);
        for (auto& card : menu.treasures->allBelow<NeedsScene>())
            if (card->sceneName == scene) {
                EXPECT_TRUE(child.hasBadge(card)) << scene;
                child.enter(card, scene);
                // Entering has left the menu scene, so its other cards must not be visited any
                // more.
                break;
            }
    }
}

TEST(Rewards, WhatWasWonIsFoundUsedAndKept) {
    struct Case {
        House house;
        std::function<void(GameData&)> before;  ///< the child has all else
        std::function<void(Finder&)> use;
        // Takes a plain Play, because the second visit starts in the house and has no Finder.
        std::function<bool(Play&)> isKept;  ///< on the next visit
    };
    // Builds a save in which one low count leaves something to win: has(9, enough, enough, enough)
    // means 9 toppings and 100 of the rest. Of the six dress counts only the first can be chosen.
    auto has = [](int toppings, int tickets, int dresses, int things) {
        return [=](GameData& player) {
            player.avalableToppinsCount = toppings;
            player.avalableTicketCount = tickets;
            player.avalableDressCount = {dresses, enough, enough, enough, enough, enough};
            player.avalableObjectsCount = things;
        };
    };
    // Returns a copy taken at the time of the call, so a check on the next visit sees the data of
    // that visit.
    auto player = [] { return GameManager::instance->gameData; };
    for (auto& one : {
             Case{{Badge::pizza, "Pizzeria", "PizzaMaking"},
                  has(9, enough, enough, enough),
                  [](Finder& child) {
                      auto& kitchen = *pizza_making::PizzaMakingGame::instance;
                      while (kitchen.toppingList->gifts.empty()) child.doNext();
                      child.tap(child.newest());
                      child.tap(kitchen.pizza);
                      EXPECT_EQ(kitchen.putCount, 1);
                      // Ids count from 0: the 9 toppings already owned are 0 to 8, the new one is
                      // 9, and the count kept afterwards is 10.
                      EXPECT_EQ(kitchen.chosenTopping->id, 9);
                  },
                  [&](Play&) { return player().avalableToppinsCount == 10; }},
             Case{{Badge::toys, "ToyShop", "ToyStore"},
                  has(enough, 0, enough, enough),
                  [](Finder& child) {
                      auto& shop = *ToyStoreGame::instance;
                      child.drag(shop.stand, shop.machine->position() + Vec2{0, 2});
                      while (shop.balloon) child.doNext();
                  },
                  [](Play& child) {
                      child.tap(ToyStoreGame::instance->toToys);
                      child.waitFor([] { return ToyStoreGame::instance->canPopBalloon; });
                      child.wait(1);
                      // Exactly one toy with id 0 must stand there; a lost toy and a doubled one
                      // both fail.
                      return std::ranges::count(child.all<toy_store::Toy>(), 0, [](auto& toy) { return toy->id; }) == 1;
                  }},
             Case{{Badge::dresses, "DressingRoom", "DressUp"},
                  has(enough, enough, 4, enough),
                  [](Finder& child) { child.tap(child.newest()); },
                  [](Play&) {
                      // Looks at the hat worn in the restarted scene, so the choice itself must
                      // have been kept, not just the owned count.
                      auto hat = dress_up::DressUpGame::instance->tuvo->object().child("Hat");
                      return hat->get<DressedPart>()->worn().picture == Picture("noto:sunflower 1.05");
                  }},
             Case{{Badge::rooms, "PlayHouse", "RoomDecoration"},
                  has(enough, enough, enough, 11),
                  [](Finder& child) { child.tap(child.newest()); },
                  [](Play&) {
                      auto things = findAll<room_decoration::RoomThing>();
                      // The size is tested first, so an empty room fails without reading
                      // things[0].
                      return things.size() == 1 && things[0]->record->name == "noto:tent";
                  }},
         }) {
        // The expectations are shared by all cases, so a failure message needs the scene to tell
        // which one broke.
        SCOPED_TRACE(one.house.scene);
        // Declared outside the block because it links the two plays: closed at the end of the
        // first, opened in the setup of the second.
        TestDevice device;
        {
            Finder child(one.house, one.before);
            one.use(child);
            child.wait(1);
            device.close();
        }
        // Unlike Winner and Finder, this callback writes no save, so the house can show only what
        // the first play left behind.
        Play again(one.house.scene, [&] { device.open(); });
        again.wait(1);
        EXPECT_TRUE(one.isKept(again));
    }
}
