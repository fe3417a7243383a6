#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/mini_game/closing_scene.h"
#include "core/mini_game/pop/balloon.h"
#include "core/packs/pack.h"
#include "core/packs/reward_packs.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "rewards/gifts/reward_collect_manager.h"

namespace {

/// A child that has popped its balloons. `owned` says what it has won before.
struct ChildsHand : Play {
    explicit ChildsHand(const std::function<void(GameData&)>& owned = {}, uint64_t luck = 1) : Play("MiniGame") {
        waitFor([] { return RewardPacks::instance->gifts != nullptr; });
        seedRandom(luck);
        if (owned) owned(player());
        CountsAsPopped::onAllGone();
        waitFor([&] { return first<RewardCollectManager>() || isOver(); });
        wait(0.5f);  // the box falls into the light
    }
    static GameData& player() { return GameManager::instance->gameData; }
    static bool isOver() { return ClosingScene::instance->gameOverPanel->isShown(); }
    RewardCollectManager& gift() { return *first<RewardCollectManager>(); }
};

/// All counters at so many.
void own(GameData& player, int toppings, int tickets, int toys, int dresses, int things) {
    player.avalableToppinsCount = toppings;
    player.avalableTicketCount = tickets;
    player.totalNumberOfActiveToy = toys;
    player.avalableDressCount.assign(6, dresses);
    player.avalableObjectsCount = things;
}
constexpr int all = 100;

}  // namespace

TEST(Gifts, TheFirstOneIsAToppingForTheLion) {
    ChildsHand child;
    auto& gift = child.gift();
    EXPECT_EQ(gift.content->picture, allGifts()->toppingPictures[6]);
    EXPECT_TRUE(gift.friends[1]->isActive());
    EXPECT_EQ(ChildsHand::player().avalableToppinsCount, 7) << "it is the child's before the box is open";
    EXPECT_EQ(ChildsHand::player().showRewardNotification, (std::vector<bool>{false, true, false, false}));

    child.wait(3);
    EXPECT_FALSE(ChildsHand::isOver()) << "the box waits";
    child.tap(gift.box);
    child.wait(4.8f);
    EXPECT_FALSE(ChildsHand::isOver());
    child.wait(0.3f);
    EXPECT_TRUE(ChildsHand::isOver());
}

TEST(Gifts, DaraSwingsByForThingsOfTheRoom) {
    ChildsHand child([](GameData& player) { player.rewardCollectCount = 1; });
    auto& gift = child.gift();
    EXPECT_EQ(gift.game, Badge::rooms);
    EXPECT_EQ(ChildsHand::player().avalableObjectsCount, 6);
    child.tap(gift.box);
    child.wait(1.9f);
    EXPECT_TRUE(gift.friends[0]->isActive());
    child.wait(0.3f);
    EXPECT_TRUE(gift.content->object().getAbove<Figure>()) << "in her hand";
    child.waitFor([] { return ChildsHand::isOver(); }, 2.1f);
}

TEST(Gifts, GoWhereSomethingIsLeft) {
    struct Case {
        int count, toppings, tickets, toys, dresses, things;
        Badge expected;
        int badge;
    };
    for (auto& one : {
             Case{0, all, 0, 0, all, all, Badge::toys, 2},
             Case{0, all, 20, 30, all, 0, Badge::toys, 2},
             Case{0, all, 26, 30, all, 0, Badge::rooms, 0},
             Case{2, 0, 0, 0, 0, all, Badge::pizza, 1},
             Case{7, all, all, 0, 5, all, Badge::dresses, 3},
         }) {
        ChildsHand child([&](GameData& player) {
            own(player, one.toppings, one.tickets, one.toys, one.dresses, one.things);
            player.rewardCollectCount = one.count;
        });
        EXPECT_EQ(child.gift().game, one.expected) << one.badge;
        EXPECT_TRUE(ChildsHand::player().showRewardNotification.at(one.badge));
        EXPECT_EQ(ChildsHand::player().rewardCollectCount, one.count + 1);
        child.drag(child.gift().box, Vec2{0, 4});  // who pulls at the bow opens it, too
        child.waitFor([] { return ChildsHand::isOver(); }, 6);
    }
}

TEST(Gifts, ADressComesFromTheFirstRackWithRoom) {
    ChildsHand child([](GameData& player) {
        own(player, all, all, 0, all, all);
        player.avalableDressCount = {all, 4, all, all, 0, all};
        player.rewardCollectCount = 3;
    });
    int kind = child.gift().dressKind;
    EXPECT_TRUE(kind == 1 || kind == 4);
    EXPECT_EQ(ChildsHand::player().avalableDressCount.at(kind), kind == 1 ? 5 : 1);
}

TEST(Gifts, WhoHasEverythingGetsSmileys) {
    ChildsHand child([](GameData& player) { own(player, all, all, 0, all, all); });
    EXPECT_EQ(ChildsHand::player().TotalSmiley, 12);
    EXPECT_TRUE(child.gift().smileyPage->isShown());
    child.waitFor([] { return ChildsHand::isOver(); }, 4.1f);
}

TEST(Gifts, ABrokenPackNeverKeepsTheChildWaiting) {
    for (auto only : {"Other", "RewardCollectCanvas"}) {
        TestFolder folder;
        writeFile(folder / "text", "");
        std::string file = std::string("scenes/rewards/gifts/") + only + ".template.xml";
        writePack(folder / "broken", {"reward_data_and_prefabs", 11}, {{file, folder / "text"}});
        ChildsHand child([&](GameData&) { RewardPacks::instance->gifts = std::make_shared<Pack>(folder / "broken"); });
        EXPECT_TRUE(ChildsHand::isOver()) << only;
    }
}
