#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/packs/game_packs.h"
#include "core/packs/pack_cover.h"
#include "core/pet/chosen_pet.h"
#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/test_server.h"
#include "home/games_menu.h"

namespace {

/// A menu with rows of so many games, whose names say where they stand.
Ref<GamesMenu> menuOf(std::vector<int> counts) {
    auto content = createObject("Content");
    for (size_t row = 0; row < counts.size(); row++) {
        auto line = createObject("Row", content);
        for (int i = 0; i < counts[row]; i++)
            createObject(std::string(1, char('A' + row)) + std::to_string(i), createObject("Place", line));
    }
    auto menu = createObject("Menu")->add<GamesMenu>();
    menu->content = content;
    return menu;
}

TEST(RowMenus, GamesFollowColumnByColumn) {
    Play play("VehicleStart");
    menuOf({3, 5, 4});
    play.wait(0.1f);
    EXPECT_EQ(GameManager::instance->categoryGames,
              (std::vector<std::string>{"A0", "B0", "C0", "A1", "B1", "C1", "A2", "B2", "C2", "B3", "C3", "B4"}));
}

TEST(RowMenus, EachListOpensWhereTheChildLeftIt) {
    Play play("0_SubmenuPetCare", [] { setScreenWidth(1440); });  // a phone shows all cars at once
    auto visit = [&](const std::string& scene) {
        GameManager::instance->goToScene(scene);
        play.wait(3);
        return play.first<GamesMenu>()->content->position().x;
    };
    float pets = visit("0_SubmenuPetCare"), cars = visit("0_SubMenuVehicle");
    play.drag(Vec2{4, 0}, Vec2{-4, 0});
    play.wait(2);
    auto menu = play.first<GamesMenu>();
    float left = menu->content->position().x;
    EXPECT_LT(left, cars - 2);
    menu->open(GameManager::instance->categoryGames.back());
    play.wait(3);
    EXPECT_EQ(visit("0_SubmenuPetCare"), pets);
    EXPECT_EQ(visit("0_SubMenuVehicle"), left);
}

TEST(RowMenus, TownAndFarmAreFetchedWhereTheyAreMissing) {
    Play play("0_SubMenuCityGame", [] { settings.set("CONTENTSERVER", "http://127.0.0.1:1/"); });
    play.wait(0.1f);
    auto covers = play.all<PackCover>();
    ASSERT_EQ(covers.size(), 7);
    TestNetwork network(false);
    play.tap(covers[0]);
    play.wait(2);
    EXPECT_TRUE(GamePacks::instance->noInternetPopup->isShown());
    EXPECT_EQ(activeScene(), "0_SubMenuCityGame");

    auto place = createObject("Place");
    auto needs = place->add<NeedsScene>();
    needs->sceneName = "NotOnThisDevice";
    EXPECT_FALSE(needs->isThere());
    auto cover = copy(covers[0], place);
    EXPECT_TRUE(needs->isThere());
    cover->pack = "unknown";
    EXPECT_FALSE(needs->isThere());
}

TEST(RowMenus, ThePetIsChosenOnceAndShownEverywhere) {
    Play play("0_SubmenuPetCare");
    auto& choice = *play.first<PetChooser>();
    play.wait(1.3f);
    EXPECT_FALSE(choice.isOpen);
    play.wait(1);
    ASSERT_TRUE(choice.isOpen) << "on the first visit it opens by itself";
    for (bool isOpen : {false, true}) {
        play.tap(choice.petButton);
        play.wait(1);
        EXPECT_EQ(choice.isOpen, isOpen) << "its button closes it, too";
    }
    play.tap(choice.panel->object().child(2));
    play.wait(1);
    EXPECT_FALSE(choice.isOpen);
    EXPECT_EQ(chosenPet, 2);
    EXPECT_EQ(choice.petButton->getBelow<Figure>()->figureName(), "lamb");
    EXPECT_FALSE(GameManager::instance->buttonLock);
    for (auto scene : {"0_HomeScreen", "0_SubmenuPetCare"}) {
        GameManager::instance->goToScene(scene);
        play.wait(4);
    }
    EXPECT_FALSE(play.first<PetChooser>()->isOpen) << "later visits begin with the games";
}

TEST(RowMenus, HastyTapsLeaveThePetsAsTheChildWantsThem) {
    Play play("0_SubmenuPetCare");
    auto& choice = *play.first<PetChooser>();
    play.wait(1.2f);
    play.tap(choice.petButton);
    play.wait(1);
    ASSERT_TRUE(choice.isOpen) << "what the child has just opened does not close by itself";
    Vec2 pet = mainCamera()->toScreen(choice.panel->object().child(2)->position());
    for (int taps = 0; taps < 2; taps++) {
        input::fingerDown(0, pet);
        play.wait(0.05f);
        input::fingerUp(0);
        play.wait(0.05f);
    }
    play.wait(1);
    EXPECT_FALSE(choice.isOpen);
    EXPECT_FALSE(GameManager::instance->buttonLock);
}

}  // namespace
