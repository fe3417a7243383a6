#include "games/dressup/nail_salon/title/splash.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "engine/play.h"
#include "engine/settings.h"

namespace nail_salon {

TEST(NailSalonDoor, OpensIntoTheSalonWhoseBackKeyAsksBeforeItLeaves) {
    Play game("NailSalon");
    game.wait(1);
    game.tap(Splash::instance->guests[0]);
    game.wait(1);
    onBackKey();
    game.wait(0.5f);
    EXPECT_TRUE(findObject("Leave"));
    onBackKey();
    game.wait(0.5f);
    EXPECT_FALSE(findObject("Leave"));
    game.tap(Splash::instance->door);
    game.waitFor("ZadEvezUraveMainMenu");
    game.wait(2);
    onBackKey();
    game.wait(0.5f);
    EXPECT_TRUE(findObject("Leave"));
}

TEST(NailSalonDoor, KeepsItsSettingsForGrownUps) {
    Play game("NailSalon", [] { settings.set("TERMSOFUSE", "https://example.org/terms"); });
    auto& title = *Splash::instance;
    auto& player = GameManager::instance->gameData;
    player.isSoundOn = true;
    title.askGrownUp();
    game.wait(0.5f);
    EXPECT_FALSE(title.settingPop->object().isShown());
    auto& sum = GrownUpPopup::instance->viewEquation->text;
    for (char digit : std::to_string(sum[0] - '0' + sum[4] - '0')) GrownUpPopup::instance->typeDigit(digit - '0');
    game.wait(1);
    ASSERT_TRUE(title.settingPop->object().isShown());
    game.tap(title.settingPop->ages->child(2));
    EXPECT_EQ(title.chosenAge, "4");
    game.tap(title.settingPop->ages->child(4));
    EXPECT_EQ(title.chosenAge, "") << "a second tap takes it back";
    game.tap(title.settingPop->sound);
    EXPECT_FALSE(player.isSoundOn);
    EXPECT_EQ(title.settingPop->sound->picture.name(), "switch/off");
    game.tap(title.settingPop->accepted->parent());
    EXPECT_EQ(settings.get("termsacepted", 0), 1);
}

TEST(NailSalonDoor, CountsVisitsInBuckets) {
    for (auto [played, bucket] : {std::pair{0, 2}, {5, 2}, {6, 5}, {10, 5}, {11, 10}, {50, 40}, {51, 50}})
        EXPECT_EQ(Splash::userSessionCount(played), bucket) << played;
}

}  // namespace nail_salon
