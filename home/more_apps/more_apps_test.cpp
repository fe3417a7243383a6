#include "home/more_apps/more_apps.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/pet/chosen_pet.h"
#include "core/player/saved_game.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "home/home_screen/home_screen.h"
#include "home/sub_menu/category_menu.h"
#include "home/sub_menu/items.h"
#include "home/sub_menu/linked_rows.h"

namespace {

struct Phone {
    std::function<bool()> former = std::exchange(hasStore, [] { return true; });
    ~Phone() { hasStore = former; }
};

struct Shop : Phone, Play {
    std::vector<std::string> opened;
    std::function<bool(const std::string&)> former = linkOpener;
    explicit Shop(const std::string& scene = "0_HomeScreen")
        : Play(scene, [] {
              SavedGame::save({.timesPlayed = 1});
              settings.set("YOUTUBE_VIDEO", "https://videos.example.org/songs");
              settings.set("YOUTUBE_SUBSCRIBE", "https://videos.example.org/channel");
          }) {
        linkOpener = [this](auto& address) { return opened.push_back(address), true; };
    }
    ~Shop() { linkOpener = former; }

    static Ref<Object> firstSeen(Ref<MoreAppsRow> strip = findFirst<MoreAppsRow>()) {
        for (Object* icon : strip->row->object().children())
            if (distance(icon->position(), strip->position()) < 0.5f) return icon;
        return nullptr;
    }
    void answerGate() {
        GrownUpPopup& gate = *GrownUpPopup::instance;
        std::string question = gate.viewEquation->text;
        int sum = std::stoi(question) + std::stoi(question.substr(question.find('+') + 1));
        for (char digit : std::to_string(sum)) gate.typeDigit(digit - '0');
    }
};

TEST(MoreAppsStrip, AnAppOpensOnceAndOnlyForGrownUps) {
    Shop shop;
    shop.waitFor([] { return bool(Shop::firstSeen()); });
    auto icon = Shop::firstSeen();
    std::string page = findFirst<MoreAppsRow>()->gameAppList->gameAppData.at(icon->get<MoreAppButton>()->index).androidURL;
    shop.tap(icon);
    shop.wait(1);
    EXPECT_TRUE(shop.opened.empty()) << "a child cannot leave the app";
    shop.answerGate();
    shop.wait(1);
    ASSERT_EQ(shop.opened.size(), 1);
    EXPECT_TRUE(shop.opened[0].starts_with(page + "&referrer=")) << shop.opened[0];
}

TEST(MoreAppsStrip, InTheSettingsAnAppOpensOnceHoweverOftenTheyWereOpened) {
    Shop shop;
    size_t icons = 0;
    for (int times = 0; times < 3; times++) {
        HomeScreen::instance->settingsPanel->hide();
        HomeScreen::instance->openSettings();
        shop.wait(0.2f);
        auto all = shop.all<MoreAppButton>().size();
        EXPECT_EQ(std::exchange(icons, all), times > 0 ? all : 0);
    }
    auto strip = shop.all<MoreAppsRow>().back();
    strip->scrollRect->setPlace(-strip->row->length() - 1);  // where the row repeats itself
    shop.wait(0.1f);
    auto icon = Shop::firstSeen(strip);
    shop.tap(icon);
    shop.wait(1);
    ASSERT_EQ(shop.opened.size(), 1);
    auto& app = strip->gameAppList->gameAppData.at(std::stoi(icon->name));
    EXPECT_TRUE(shop.opened[0].starts_with(app.androidURL)) << shop.opened[0];
}

TEST(MoreAppsStrip, TheGamesMenuEndsWithAWagonOfThem) {
    Shop shop("newsubmenuandroid");
    settings.set("APPAD0", "https://store.example.org/app?id=lions");
    auto train = findFirst<GamesRow>();
    int last = train->row->count() - 1;
    train->scrollRect->setPlace(train->row->placeFor(last));
    shop.wait(0.1f);
    shop.tap(shop.first<MoreAppButton>());
    shop.wait(1);
    EXPECT_TRUE(shop.opened.empty());
    shop.answerGate();
    shop.wait(1);
    ASSERT_EQ(shop.opened.size(), 1);
    EXPECT_TRUE(shop.opened[0].starts_with("https://store.example.org/app?id=lions&referrer=")) << shop.opened[0];
}

TEST(MoreAppsStrip, IsNotThereWhereNothingWouldOpen) {
    Play home("0_HomeScreen", [] { SavedGame::save({.timesPlayed = 1}); });
    EXPECT_FALSE(findObject("OtherApps"));
    HomeScreen::instance->openSettings();
    home.wait(0.2f);
    EXPECT_TRUE(home.all<MoreAppButton>().empty());
    openScene("newsubmenuandroid");
    home.wait(1);
    auto& wagons = findFirst<GamesRow>()->row->object().children();
    EXPECT_TRUE(wagons.back()->get<CategoryPanel>()) << "no empty wagon";
    for (auto scene : {"newsubmenuandroid", "0_SubmenuPetCare"}) {
        openScene(scene);
        home.wait(1);
        EXPECT_TRUE(home.all<MakerLinks>().empty()) << scene;
    }
}

TEST(MakerLinks, OpenForGrownUpsOnly) {
    for (auto scene : {"0_HomeScreen", "newsubmenuandroid", "0_SubMenuVehicle", "0_SubmenuPetCare", "0_SubMenuCityGame"}) {
        Shop shop(scene);
        shop.wait(3);  // the pets' menu begins with the choice of one
        for (auto& popUp : shop.all<PetChooser>()) popUp->toggle();
        if (auto menu = shop.first<CategoryMenu>()) menu->openTreasures();
        shop.wait(1);
        size_t ways = 0;
        for (auto& key : shop.all<MakerLinks>()) {
            shop.tap(key);
            shop.wait(1);
            EXPECT_EQ(shop.opened.size(), ways) << scene;
            shop.answerGate();
            shop.wait(1);
            EXPECT_EQ(shop.opened.size(), ++ways) << scene;
        }
        EXPECT_EQ(ways, scene == std::string("0_HomeScreen") ? 1 : 2) << scene;
    }
}

TEST(MoreAppsStrip, TheRowGoesOnForEverAndNeverShowsAGap) {
    Shop shop;
    auto strip = findFirst<MoreAppsRow>();
    float place = strip->scrollRect->place();
    shop.wait(1);
    EXPECT_NEAR(strip->scrollRect->place(), place - 0.6f, 0.02f);
    shop.press(Shop::firstSeen());
    place = strip->scrollRect->place();
    shop.wait(1);
    EXPECT_NEAR(strip->scrollRect->place(), place, 0.02f) << "it waits for a finger that rests on it";
    shop.moveTo(strip->position() + Vec2{2, 0});
    shop.lift();
    for (int minute = 0; minute < 3; minute++) {
        shop.wait(60);
        int seen = 0;
        for (Object* icon : strip->row->object().children()) seen += std::abs(icon->position().x - strip->position().x) < 1;
        EXPECT_GE(seen, 1) << "after " << minute + 1 << " minutes";
    }
}

TEST(MoreAppsStrip, NoIconIsEverCutAtItsEnds) {
    Shop shop;
    auto strip = findFirst<MoreAppsRow>();
    float end = strip->scrollRect->window.x / 2 * strip->object().scale().x;
    for (int moment = 0; moment < 20; moment++) {
        shop.wait(0.1f);
        for (auto& button : strip->row->object().allBelow<MoreAppButton>()) {
            float away = std::abs(button->position().x - strip->position().x);
            if (away >= end) continue;
            EXPECT_LE(away + 0.33f * button->icon->object().scale().x, end + 0.02f);
        }
    }
}

}  // namespace
