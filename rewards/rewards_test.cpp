#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/player/data_helper.h"
#include "core/player/first_rewards.h"
#include "core/scene_components/screen.h"
#include "engine/play.h"
#include "home/home_screen/props.h"
#include "home/home_screen/scene_manager_nibbleton.h"
#include "home/sub_menu/new_submenu_manager.h"
#include "rewards/gifts/visit.h"

namespace {

constexpr int treasures = 4;  // the island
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
              data.showRewardNotification.at(static_cast<size_t>(badge)) = true;
              DataHelper::Save(data);
          }) {}
    bool hasBadge(const Ref<Object>& thing) const {
        auto badge = thing->getBelow<ShowRewardNotification>();
        return badge && badge->get<Sprite>()->isOn();
    }
    /// The house opens, and there is nothing new any more.
    void enter(const Ref<Object>& way, const char* scene) {
        tap(way);
        waitFor(scene);
        wait(1);
        EXPECT_EQ(DataHelper::Load().showRewardNotification, std::vector<bool>(4)) << scene;
    }
};

}  // namespace

TEST(Rewards, BadgesLeadFromTheIslandAndFromTheChestToWhatIsNew) {
    for (auto& [badge, door, scene] :
         {House{Badge::pizza, "Pizzeria", "PizzaMaking"}, House{Badge::toys, "ToyShop", "ToyStore"},
          House{Badge::dresses, "DressingRoom", "DressUp"}, House{Badge::rooms, "PlayHouse", "RoomDecoration"}}) {
        {
            Winner child("0_HomeScreen", badge);
            GameManager::instance->SelectedMenuId = treasures;
            SceneManagerNibbleton::instance->SetMenuBackFromSubmenu();
            child.wait(1);
            EXPECT_TRUE(child.hasBadge(findObject(door))) << door;
            child.enter(findObject(door), scene);
        }
        Winner child("newsubmenuandroid", badge);
        auto& menu = *NewSubmenuManager::instance;
        child.wait(1);
        EXPECT_TRUE(child.hasBadge(menu.chest));
        child.tap(menu.chest);
        child.wait(1);
        for (auto& card : menu.treasures->allBelow<NeedsScene>())
            if (card->sceneName == scene) {
                EXPECT_TRUE(child.hasBadge(card)) << scene;
                child.enter(card, scene);
                break;
            }
    }
}
