#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/permissions/permissions.h"
#include "core/pet/chosen_pet.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "home/sub_menu/category_menu.h"
#include "home/sub_menu/items.h"
#include "home/sub_menu/linked_rows.h"

namespace {

constexpr int shapes = 5;

struct Menu : Play {
    explicit Menu(int category) : Play("newsubmenuandroid", [=] { Constant::submenuIndex = category; }) { wait(1); }

    CategoryRow& upper() const { return *findFirst<CategoryRow>(); }
    GamesRow& lower() const { return *findFirst<GamesRow>(); }
    int count() const { return lower().row->count(); }

    Ref<Object> icon(int category) const {
        for (auto& one : all<CategoryIcon>())
            if (one->index() == category) return one;
        return nullptr;
    }
    Ref<Object> panel(int category) const { return lower().row->object().child(size_t(category)); }
    Ref<GameItem> item(const std::string& game) const {
        for (auto& one : all<GameItem>())
            if (one->name() == game) return one;
        return nullptr;
    }
    /// From the panel's middle to the screen's.
    float way(int category) const { return panel(category)->position().x - mainCamera()->position().x; }
};

TEST(SubMenu, AChildFindsItsGameAndComesBackToIt) {
    Menu menu(shapes - 2);
    menu.tap(menu.icon(shapes));
    menu.wait(1);
    EXPECT_EQ(menu.upper().title->get<Text>()->text, "Shapes and Sizes");
    EXPECT_NEAR(menu.icon(shapes)->position().x, 0, 0.01f);

    menu.tap(menu.item("ShapeClock"));
    EXPECT_EQ(GameManager::instance->selectedSubmenuName, "Submenu/Shapes");
    EXPECT_EQ(GameManager::instance->categoryGames.at(0), "ShapeClock");
    menu.waitFor("ShapeClock");
    menu.wait(1);
    for (int taps = 0; taps < 2; taps++) menu.tap(menu.first<DoubleTapToBack>());
    menu.waitFor("newsubmenuandroid");
    menu.wait(1);
    EXPECT_EQ(menu.upper().title->get<Text>()->text, "Shapes and Sizes");
    EXPECT_TRUE(menu.item("ShapeClock"));
}

std::vector<std::pair<int, std::string>> allGames() {
    std::vector<std::pair<int, std::string>> games;
    int count = Menu(0).count();
    for (int category = 0; category < count; category++) {
        Menu menu(category);
        for (auto& game : menu.panel(category)->allBelow<GameItem>()) games.emplace_back(category, game->name());
    }
    return games;
}

/// The child goes while what it has just let go of is still on its way.
TEST(SubMenu, AGameLeftHalfWayLeavesNothingBehind) {
    auto games = allGames();
    EXPECT_GE(games.size(), 17u);
    for (auto& [category, game] : games) {
        SCOPED_TRACE(game);
        Menu menu(category);
        if (menu.item(game)->get<PetGameItem>()) continue;  // the pets' rooms lead back to their house
        auto things = menu.all<Sprite>().size();
        auto open = [&] {
            while (menu.item(game)->position().x > mainCamera()->view().max.x - 1) menu.drag(Vec2{2, -4.2f}, Vec2{-2, -4.2f});
            menu.wait(0.5f);
            menu.tap(menu.item(game));
            menu.wait(0.5f);
            if (auto pets = menu.first<PetChoice>()) menu.tap(pets->object().child(3));
            menu.waitFor(game);
        };
        open();
        if (!menu.first<DoubleTapToBack>()) continue;  // the nail salon leads home
        for (float left = 20; left > 0 && menu.all<Drag>().empty(); left--) menu.wait(1);
        menu.wait(3);
        for (auto& item : menu.all<Drag>())
            if (mainCamera()->view().holds(item->position())) {
                menu.drag(item->position(), mainCamera()->position());
                break;
            }
        for (int taps = 0; taps < 2; taps++) menu.tap(menu.first<DoubleTapToBack>());
        menu.waitFor("newsubmenuandroid");
        menu.wait(1);
        EXPECT_EQ(menu.all<Sprite>().size(), things);
        EXPECT_FALSE(GameManager::instance->worldLock || GameManager::instance->buttonLock);
        open();
    }
}

TEST(SubMenu, TheRowsHaveNoEndAndFollowEachOther) {
    Menu menu(0);
    float length = menu.lower().row->length();
    for (int i = 0; i < 40; i++) {  // some times around
        menu.drag(Vec2{5, -4.2f}, Vec2{-5, -4.2f});
        menu.wait(0.3f);
        float covered = 0;  // no gap at the sides of the widest screen
        for (auto& panel : menu.lower().row->object().children())
            if (std::abs(panel->position().x) < 12 + menu.lower().row->width(panel->index()) / 2)
                covered += menu.lower().row->width(panel->index()) + menu.lower().row->spacing;
        ASSERT_GE(covered, 24);
    }
    EXPECT_LT(menu.lower().scrollRect->place(), -2 * length);
    menu.wait(4);
    menu.waitFor([&] { return menu.upper().row->middle() == menu.lower().row->middle(); }, 1);  // the lower one never rests
    EXPECT_EQ(Constant::submenuIndex, menu.lower().row->middle()) << "the menu opens here again";
}

TEST(SubMenu, AFingerCanStopARowThatMoves) {
    Menu menu(0);
    menu.tap(menu.icon(2));
    menu.wait(0.2f);
    menu.press(Vec2{0, -4.2f});
    float held = menu.lower().scrollRect->place();
    menu.wait(2);
    EXPECT_EQ(menu.lower().scrollRect->place(), held) << "nor does it drift on below the finger";
    menu.moveTo(Vec2{3, -4.2f});
    held = menu.lower().scrollRect->place();
    menu.moveTo(Vec2{0, -4.2f});
    EXPECT_NEAR(menu.lower().scrollRect->place(), held - 3, 0.1f) << "it follows the finger at once";
    menu.lift();
}

TEST(SubMenu, ADragThatBeginsOnAGameOpensNothing) {
    Menu menu(shapes);
    Vec2 at = menu.item("ShapeClock")->position();
    menu.drag(at, at + Vec2{-0.8f, 0});
    InputLock::Hold still(GameManager::instance->worldLock);
    menu.tap(menu.item("ShapeClock")->position());
    menu.wait(2);
    EXPECT_EQ(activeScene(), "newsubmenuandroid");
}

TEST(SubMenu, AHandThatLiesOnAGameLeavesTheCategoriesToTheOther) {
    Menu menu(shapes);
    input::fingerDown(1, mainCamera()->toScreen(menu.item("ShapeClock")->position()));
    menu.wait(1);
    menu.tap(menu.icon(shapes + 1));
    menu.wait(1);
    EXPECT_EQ(menu.upper().row->middle(), shapes + 1);
    input::fingerUp(1);
    menu.wait(2);
    EXPECT_EQ(activeScene(), "newsubmenuandroid");
}

TEST(SubMenu, HalfOfTheItemsComeAliveButNeverTheLast) {
    Menu menu(shapes);
    struct Case {
        int items, alive;
    };
    for (auto [items, alive] : {Case{1, 0}, {2, 0}, {6, 2}}) {
        auto row = createObject("Row");
        for (int i = 0; i < items; i++) copy(objectTemplate("Submenu/Shapes/ShapeClock"), createObject("Place", row));
        row->add<LivingItems>()->prefabPath = "Submenu/Shapes/alive";
        menu.wait(60);
        int living = 0;
        for (auto& place : row->children()) living += bool(place->child("ShapeClock/Front"));
        EXPECT_EQ(living, alive) << "of " << items;
        EXPECT_FALSE(row->child(size_t(items - 1))->child("ShapeClock/Front"));
        row->destroy();
    }
}

TEST(SubMenu, APetGameOpensWithThePetThatIsChosen) {
    Menu menu(2);
    CategoryMenu::instance->choosePetFor("ShapeClock");
    menu.wait(0.5f);
    auto choice = menu.first<PetChoice>();
    ASSERT_TRUE(choice);
    menu.tap(choice->object().child(3));
    menu.waitFor("ShapeClock");
    EXPECT_EQ(chosenPet, 3);
}

TEST(SubMenu, PopUpsCloseAndOpenAgain) {
    Menu menu(0);
    auto& manager = *CategoryMenu::instance;
    for (Ref<Object> popUp : {manager.treasures, manager.petChoice->object().parent()})
        for (int times = 0; times < 2; times++) {
            popUp == manager.treasures ? manager.openTreasures() : manager.choosePetFor("ShapeClock");
            menu.wait(1);
            EXPECT_EQ(popUp->child("Panel")->localScale(), (Vec2{1, 1}));
            menu.tap(popUp->child("Panel/Close"));
            menu.wait(0.5f);
            EXPECT_FALSE(popUp->isShown());
        }
}

TEST(SubMenu, AHastySecondPressOfTheBackKeyLeavesAMenuOpen) {
    Menu menu(0);
    CategoryMenu::instance->openTreasures();
    menu.wait(1);
    onBackKey();
    menu.wait(0.1f);
    onBackKey();
    menu.wait(2);
    EXPECT_EQ(activeScene(), "newsubmenuandroid");
    EXPECT_FALSE(CategoryMenu::instance->treasures->isShown());
}

TEST(SubMenu, ACameraGameOpensOnlyWithTheCamera) {
    auto answer = Permission::denied;
    auto former = std::exchange(requestPermission, [&](auto& right, auto answered) {
        EXPECT_EQ(right, "android.permission.CAMERA");
        answered(answer);
    });
    Menu menu(13);
    CategoryMenu::instance->askForCamera("ShapeClock");
    menu.wait(2);
    EXPECT_EQ(activeScene(), "newsubmenuandroid");
    EXPECT_FALSE(Constant::isCameraSelected);
    answer = Permission::granted;
    menu.tap(findObject("AskAgain"));
    menu.waitFor("ShapeClock");
    EXPECT_TRUE(Constant::isCameraSelected);
    requestPermission = former;
}

}  // namespace
