/*
 * Plays the home screen as a child or a grown-up would, with taps, drags and waits, and checks
 * where that leads. AtHome saves a game, opens the app with it and offers the moves that the tests
 * share; comeBack puts the child on a certain island, because the start of the app may choose
 * another. Some tests run on two widths of screen. Many walk along the islands and count sounds to
 * learn whether a tap was answered. Waits are tied to the lengths of slides and locks in the home
 * screen, so a change there may need one here.
 */
#include "home/home_screen/home_screen.h"

#include <gtest/gtest.h>

#include <set>

#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/pet/chosen_pet.h"
#include "core/player/constant.h"
#include "core/player/saved_game.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "home/home_screen/doors.h"
#include "home/settings/grown_up_test.h"
#include "home/settings/settings_panel.h"
#include "home/sub_menu/items.h"
#include "home/sub_menu/linked_rows.h"

namespace {

const std::string home = "0_HomeScreen";

// The start raises timesPlayed to 2, so no welcome covers the islands. Since the first time is
// over, the island at the start is a matter of chance.
const GameData playedBefore{.timesPlayed = 1, .loadingMainmenuNotForVeryFirstTime = true, .isSoundOn = true};

/// A child that has just opened the app.
class AtHome : public Play {
public:
    // The game has to be saved before the scene starts, because the start decides by it about the
    // welcome and the island. A width of 0 leaves the screen as it is.
    explicit AtHome(const GameData& data = playedBefore, float width = 0)
        : Play(home, [&] {
              if (width > 0) setScreenWidth(width);
              SavedGame::save(data);
              settings.set("STOREPAGE", "https://store.example.org/app");
          }) {}

    /// From a game.
    void comeBack(int island = 0) {
        // Set before the scene opens: on a return, started shows this island and draws no new one.
        GameManager::instance->selectedMenuId = island;
        openScene(home);
        wait(0.7f);
    }
    static int island() { return GameManager::instance->selectedMenuId; }
    static int lastIsland() { return HomeScreen::instance->islandCount() - 1; }
    static bool isShown(const std::string& name) { return bool(findObject(name)); }
    static Ref<Object> shownIsland() {
        for (Object* one : HomeScreen::instance->menus->children())
            if (one->isShown()) return one;
        // Null if no island is shown. During a slide two are shown, and the one further left is
        // returned.
        return nullptr;
    }
    void tapOn(const std::string& name, Here here = Here::current()) { tap(findObject(name), here); }
    void goTo(int to) {
        while (island() != to) {
            tapOn(island() < to ? "RightArrow" : "LeftArrow");
            // A little longer than the slide of 0.5 seconds; an earlier tap would meet the lock
            // and be lost.
            wait(0.6f);
        }
    }
};

/// On a tablet and on the longest phone.
class HomeScreenShapes : public testing::TestWithParam<float> {};
INSTANTIATE_TEST_SUITE_P(All, HomeScreenShapes, testing::Values(1440, 2516));

TEST_P(HomeScreenShapes, AChildWalksAlongAllIslandsAndComesBackToItsOwn) {
    AtHome child(playedBefore, GetParam());
    child.comeBack();
    EXPECT_FALSE(child.isShown("LeftArrow"));
    // The first tap changes the island at once and locks the buttons for the slide. The second
    // comes within it and is dropped, so the child goes from 0 to 1, not to 2.
    child.tapOn("RightArrow");
    child.tapOn("RightArrow");
    child.wait(0.6f);
    EXPECT_EQ(child.island(), 1) << "an impatient second tap moves no further";
    child.goTo(child.lastIsland());
    EXPECT_FALSE(child.isShown("RightArrow"));
    EXPECT_EQ(child.shownIsland()->index(), child.lastIsland());
    child.goTo(1);

    // The finger starts on the island and moves one unit aside, which must not open what lies
    // under it.
    child.drag(Vec2{0, -1}, Vec2{1, -1});
    child.wait(1);
    EXPECT_EQ(activeScene(), home) << "a drag is no tap";
    child.tap(child.shownIsland()->getBelow<IslandDoor>());
    child.waitFor("newsubmenuandroid");
    // The door of island 1 leads to category 1 of the menu of games.
    EXPECT_EQ(Constant::submenuIndex, 1);
    child.wait(1);
    child.tapOn("Home");
    child.wait(0.5f);
    child.tapOn("Home");
    child.waitFor(home);
    child.wait(1);
    // The number of the island was kept while other scenes were open, and the title must be back
    // without a slide.
    EXPECT_EQ(child.island(), 1);
    EXPECT_TRUE(child.shownIsland()->child("Title")->isShown());
}

TEST(HomeScreen, AHandThatLiesOnAnIslandLeavesTheArrowToTheOther) {
    constexpr int resting = 1;
    AtHome child;
    // The last island is left out, as it has no arrow to the right.
    for (int island = 0; island < child.lastIsland(); island++) {
        for (float height : {0.f, -2.5f}) {
            child.comeBack(island);
            input::fingerDown(resting, mainCamera()->toScreen({0, height}));
            child.wait(1);
            child.tapOn("RightArrow");
            child.wait(0.6f);
            EXPECT_EQ(child.island(), island + 1) << height;
            // The row has moved under the finger, so it goes down over one island and up over the
            // next. Neither may take that for a tap.
            input::fingerUp(resting);
            child.wait(1);
            EXPECT_EQ(activeScene(), home) << "to lie there is no tap";
        }
    }
}

TEST(HomeScreen, WhoPushesTheIslandsSeesTheArrowThatMovesThem) {
    AtHome child;
    // Island 1 has neighbours on both sides. At an end of the row one arrow is hidden and would
    // not wave.
    child.comeBack(1);
    auto& home = *HomeScreen::instance;
    for (bool isToTheLeft : {true, false}) {
        // A push to the left, from x = 5 to -5, asks for what lies on the right, so the right
        // arrow has to wave and the other must keep still.
        auto arrow = isToTheLeft ? home.rightArrow : home.leftArrow, other = isToTheLeft ? home.leftArrow : home.rightArrow;
        float side = isToTheLeft ? 1 : -1;
        child.drag(Vec2{5 * side, 4.4f}, Vec2{-5 * side, 4.4f});
        EXPECT_TRUE(motion::isAnyRunning(arrow));
        EXPECT_FALSE(motion::isAnyRunning(other));
        // The wave lasts one second. After 1.1 both arrows are still again, and the next push is
        // judged by its own wave.
        child.wait(1.1f);
        EXPECT_EQ(child.island(), 1);
    }
}

TEST(HomeScreen, TheSkyFillsAScreenThatIsUnfolded) {
    AtHome child(playedBefore, 1440);
    // From narrow to wide and back, so the sky has to follow a change in both directions.
    for (float width : {2516.f, 1440.f}) {
        setScreenWidth(width);
        child.wait(0.1f);
        // Two opposite corners are enough: a rectangle that holds both holds the whole view.
        Rect sky = findObject("Sky")->get<Visual>()->bounds(), view = mainCamera()->view();
        EXPECT_TRUE(sky.holds(view.min) && sky.holds(view.max)) << width;
    }
}

TEST(HomeScreen, AHandShowsTheDoorToWhoWaits) {
    AtHome child;
    child.comeBack(3);
    // Opens the question whether to quit, and the same key closes it further down. The hand has to
    // stay away in between.
    onBackKey();
    ASSERT_TRUE(child.isShown("Quit"));
    // Just beyond the 12 seconds that a hint waits by default.
    child.wait(12.5f);
    EXPECT_FALSE(child.isShown("DoorHand")) << "grown-ups are being asked";
    onBackKey();
    // This finger stays down during the whole wait and must not count as play, or the hand would
    // not come.
    input::fingerDown(1, {700, 50});  // a wrist that rests
    child.wait(12.5f);
    ASSERT_TRUE(child.isShown("DoorHand"));
    // The tap lands on the hand itself and still has to reach the door beneath it.
    child.tap(findObject("DoorHand")->position());
    child.waitFor("newsubmenuandroid");
}

TEST(HomeScreen, AFamilyIsWelcomedInTheLanguageOfItsDevice) {
    // The device speaks German just while the app opens. It is set back right after, so that later
    // tests do not inherit it.
    setenv("LANG", "de_AT.UTF-8", 1);
    AtHome family(GameData{});
    setenv("LANG", "C", 1);
    EXPECT_EQ(GameManager::instance->gameData.language, static_cast<int>(Language::deutsch));
    family.tapOn("WelcomeClose");
    family.wait(1);
    // The tick comes from LanguageButtons, which compares each name with the saved language.
    EXPECT_TRUE(findObject("Deutsch")->get<Toggle>()->isTicked);
    family.tapOn("LanguageYes");
    EXPECT_EQ(SavedGame::load().language, static_cast<int>(Language::deutsch)) << "who only taps on keeps it";
}

TEST(HomeScreen, GrownUpsAreAskedOnceThenTheChildPlays) {
    AtHome family(GameData{});
    // An empty game has 0, and the start makes it 1, which is what brings up the welcome.
    EXPECT_EQ(GameManager::instance->gameData.timesPlayed, 1);
    EXPECT_EQ(family.island(), 0) << "the very first time begins at the first island";
    family.tapOn("WelcomeClose");
    family.wait(1);
    family.tapOn("Deutsch");
    family.tapOn("LanguageYes");
    EXPECT_EQ(SavedGame::load().language, static_cast<int>(Language::deutsch));
    ASSERT_TRUE(family.first<SettingsPanel>()) << "now the grown-up can fill in the profile";
    // While the settings are open, the islands must not answer. The tap on the door below shows
    // that they do again afterwards.
    EXPECT_TRUE(GameManager::instance->worldLock);
    family.tapOn("Beginning");
    family.wait(1);
    family.tap(family.shownIsland()->getBelow<IslandDoor>());
    family.waitFor("newsubmenuandroid");
}

TEST(HomeScreen, AsksForStarsOnlyNowAndThenOnAReturn) {
    // The numbers are those before the start, which adds one: 2 becomes 3 and passes the test for
    // more than 2, while 1 becomes 2 and does not.
    struct Case {
        GameData data;
        bool isAsked;
    };
    for (auto& [data, isAsked] :
         {Case{{.timesPlayed = 2}, true}, Case{{.timesPlayed = 1}, false}, Case{{.timesPlayed = 2, .isRateUs = true}, false},
          Case{{.timesPlayed = 2, .isRateUsNever = true}, false}}) {
        AtHome child(data);
        child.wait(1);
        EXPECT_FALSE(child.isShown("RateUs")) << "not when the app is opened";
        int asked = 0;
        // Whether to ask is drawn anew on each return, so one visit proves nothing. Twenty should
        // bring at least one question where it is allowed, and at least one visit without.
        for (int times = 0; times < 20; times++) {
            child.comeBack();
            asked += child.isShown("RateUs");
            // The world has to be locked exactly as long as the page is there; a lock that stayed
            // behind would stop the child.
            EXPECT_EQ(GameManager::instance->worldLock, child.isShown("RateUs"));
        }
        EXPECT_EQ(asked > 0, isAsked) << data.timesPlayed << data.isRateUs << data.isRateUsNever;
        EXPECT_LT(asked, 20);
    }
}

TEST(HomeScreen, ThePageForStarsStaysUntilItIsClosed) {
    // No link is really opened: the replacement just reports success. The former opener is put
    // back at the end, because it is shared with other tests.
    auto opener = std::exchange(linkOpener, [](auto&) { return true; });
    AtHome child;
    HomeScreen::instance->showRateUs();
    child.wait(1);
    child.tap(findObject("Rate"));
    answerGate();
    child.wait(1);
    // Having rated is remembered, yet the page stays until it is closed by its own button.
    EXPECT_TRUE(GameManager::instance->gameData.isRateUs && child.isShown("RateUs"));
    child.tap(findObject("RateLater"));
    EXPECT_FALSE(child.isShown("RateUs") || GameManager::instance->worldLock);
    linkOpener = opener;
}

TEST(HomeScreen, TheBackKeyClosesWhatIsOpenAndTheWorldAnswersAgain) {
    AtHome child;
    auto& game = *GameManager::instance;
    // Gives the other app a picture, so that there is something to show.
    AdInHouse::instance->adImage = Texture(200, 100);
    // The key comes once shortly after the page was opened and once after a full second, and both
    // times the lock has to go too.
    for (float until : {0.2f, 1.f}) {
        HomeScreen::instance->showRateUs();
        child.wait(until);
        onBackKey();
        child.wait(1);
        EXPECT_FALSE(child.isShown("RateUs") || game.worldLock) << until;
        AdInHouse::instance->showInHouseAdCanvas();
        child.wait(until);
        onBackKey();
        child.wait(1);
        EXPECT_FALSE(child.first<AdInHouseCanvas>() || game.worldLock) << until;
    }
    // With nothing left to close, the same key asks whether to quit.
    onBackKey();
    EXPECT_TRUE(child.isShown("Quit"));
}

TEST(HomeScreen, RewardGamesAreFetchedAtTheFirstTap) {
    AtHome child;
    child.comeBack(4);
    // Without the packs, loadRewardGame turns to the download instead of the scene. The server is
    // named but cannot be reached, so the tap must end in a message.
    GameManager::instance->gameData.isRewardAssetsDownloaded = false;
    settings.set("CONTENTSERVER", "https://content.example.org/");
    TestNetwork network(false);
    child.tapOn("Pizzeria");
    EXPECT_TRUE(child.isShown("NoInternet"));
}

TEST(HomeScreen, TheCinemaIsLeftToTheMusicThatItBelongsTo) {
    constexpr int music = 6;
    AtHome child;
    // Looks for the door to the tales on one island after another. The loop ends by itself once
    // the scene has changed.
    for (int island = 0; activeScene() == home && island <= child.lastIsland(); island++) {
        child.comeBack(island);
        if (auto door = child.shownIsland()->getBelow<SceneDoor>(); door && door->submenuName == "Tales") {
            child.tap(door);
            child.waitFor("Tales");
        }
    }
    child.wait(1);
    onBackKey();
    child.waitFor("newsubmenuandroid");
    // The child came from an island, not from the menu, and still has to come out at the music.
    EXPECT_EQ(Constant::submenuIndex, music);
}

TEST(HomeScreen, AMoonSleepsOnADoorUntilItsSceneIsBuilt) {
    AtHome child;
    std::vector<std::string> heard;
    mixer.setListener([&](auto& clip) { heard.push_back(clip.name()); });
    auto object = createObject("Door", child.shownIsland());
    // Gives the door an area that a finger can hit.
    object->add<Circle>();
    auto door = object->add<SceneDoor>();
    door->submenuName = "NotBuiltYet";
    // The sign is put below the door, where it finds the one it belongs to.
    auto sign = copy(objectTemplate("home/home_screen/play_sign"), object)->get<PlaySign>();
    object->setPosition({5.5f, 2});
    child.wait(0.1f);
    EXPECT_FALSE(sign->invites());
    child.tap(object);
    child.wait(2);
    EXPECT_EQ(activeScene(), home);
    // A door that leads nowhere still answers with a sound, and it leaves no lock behind.
    EXPECT_TRUE(std::ranges::count(heard, "boing-low"));
    EXPECT_FALSE(GameManager::instance->worldLock);

    // The same door gets a scene that exists, and its sign has to notice this within a few frames.
    door->submenuName = "VehicleStart";
    child.wait(0.1f);
    EXPECT_TRUE(sign->invites());
    child.tap(object);
    child.waitFor("VehicleStart");
}

TEST_P(HomeScreenShapes, EveryDoorThatInvitesLeadsToSomethingToPlay) {
    AtHome child(playedBefore, GetParam());
    int sounds = 0;
    mixer.setListener([&](auto&) { sounds++; });
    for (int island = 0, last = child.lastIsland(); island <= last; island++) {
        child.comeBack(island);
        // Only the number is kept. A tap that opens a door ends the scene and its signs, so sign i
        // is looked up again in each round.
        size_t doors = child.shownIsland()->allBelow<PlaySign>().size();
        EXPECT_GT(doors, 0u) << island;
        for (size_t i = 0; i < doors; i++) {
            if (activeScene() != home) child.comeBack(island);
            auto sign = child.shownIsland()->allBelow<PlaySign>()[i];
            SCOPED_TRACE(sign->object().path());
            // Read before the tap, since the sign may be gone after it.
            bool invites = sign->invites();
            sounds = 0;
            child.tap(sign->position());
            EXPECT_GT(sounds, 0) << "it answers at once";
            child.wait(3);
            // Holds both ways: an inviting sign must lead out of the scene, a sleeping one must
            // not.
            EXPECT_EQ(activeScene() != home, invites);
            EXPECT_FALSE(child.isShown("Soon")) << "there is nothing to play yet";
        }
    }
}

/// By the island's door to it, or along the icons of another category.
void enterCategory(AtHome& child, int category) {
    // First the short way, by a door that leads straight to the category.
    for (int island = 0, last = child.lastIsland(); island <= last; island++) {
        child.comeBack(island);
        for (auto& door : child.shownIsland()->allBelow<CategoryDoor>())
            if (door->submenuID == category) {
                child.tap(door);
                return child.waitFor("newsubmenuandroid");
            }
    }
    // No island has such a door, so any door into the menu will do, and the row is moved from
    // there.
    child.comeBack(0);
    child.tap(child.shownIsland()->getBelow<IslandDoor>());
    child.waitFor("newsubmenuandroid");
    child.wait(1);
    auto row = child.first<CategoryRow>()->row;
    for (int steps = 0; steps < 15 && row->middle() != category; steps++) {
        for (auto& icon : child.all<CategoryIcon>())
            if (icon->index() == (row->middle() + 1) % row->count()) {
                child.tap(icon);
                break;
            }
        child.wait(1);
    }
}

TEST_P(HomeScreenShapes, AChildPlaysInEveryCategoryAndComesBack) {
    AtHome child(playedBefore, GetParam());
    GameManager::instance->gameData.isRateUs = true;  // the pets' house asks for stars otherwise
    for (int category = 0; category < 15; category++) {
        SCOPED_TRACE(category);
        enterCategory(child, category);
        child.wait(1);
        // The wagons stand in the order of the categories, so the number of the category finds its
        // own.
        auto wagon = child.first<GamesRow>()->row->object().child(size_t(category));
        auto first = [&] { return wagon->getBelow<GameItem>(); };  // another one as soon as it comes alive
        ASSERT_TRUE(first());
        // Kept as text, because the item is gone when the game has opened; its name is also that
        // of the scene to wait for.
        std::string game = first()->name();
        while (first()->position().x < mainCamera()->view().min.x + 1) child.drag(Vec2{-2, -4.2f}, Vec2{2, -4.2f});
        child.wait(0.5f);
        child.tap(first());
        child.wait(0.5f);
        // Some games ask for a pet first. The fourth is taken, and the game opens after that.
        if (auto pets = child.first<PetChoice>()) child.tap(pets->object().child(3));
        child.waitFor(game);
        child.wait(1);
        // A game may need several steps back, so up to ten taps are allowed. They land at 113.4
        // and 966.6 on the screen.
        for (int taps = 0; taps < 10 && activeScene() != home; taps++) {  // each way back begins in the upper left corner
            child.tap(mainCamera()->toWorld({1.05f * 108, 8.95f * 108}));
            child.wait(1);
        }
        ASSERT_EQ(activeScene(), home) << "from " << game;
        child.wait(1);
    }
}

/// All that answers taps on an island, but for doors; who sits in a window comes before the window.
std::vector<Ref<Object>> livingThings(Ref<Object> island) {
    std::vector<Ref<Object>> all;
    for (auto& collider : island->allBelow<Collider>())
        if (!collider->get<IslandDoor>() && !collider->get<IslandSign>() && collider->isOn()) all.push_back(collider);
    std::ranges::reverse(all);
    return all;
}

/// A finger finds it somewhere, and nothing else that lies before it.
bool isWithinReach(const Ref<Object>& thing) {
    Rect area = thing->get<Collider>()->bounds();
    // A grid of 9 by 9 spots, each in the middle of its cell. Spot 40 is column 4, row 4, and 4.5
    // / 9 = 0.5 is the centre of the area; spot 0 lies at about 0.06 from both edges.
    for (int spot = 0; spot < 81; spot++) {
        Vec2 place = area.min + area.size() * Vec2{(spot % 9 + 0.5f) / 9, (spot / 9 + 0.5f) / 9};
        if (touchableAt(place) == thing) return true;
    }
    return false;
}

TEST(HomeScreen, EverythingOnTheIslandsAnswersATap) {
    AtHome child;
    int sounds = 0;
    mixer.setListener([&](auto&) { sounds++; });
    for (int island = 0; island <= child.lastIsland(); island++) {
        // Walks by the arrows instead of opening the scene anew, so the islands are also tried
        // after a slide.
        child.goTo(island);
        auto things = livingThings(child.shownIsland());
        for (auto& door : child.shownIsland()->allBelow<IslandDoor>()) EXPECT_TRUE(isWithinReach(door)) << door->object().path();
        EXPECT_GE(things.size(), 2) << child.shownIsland()->name;
        for (auto& thing : things) {
            // Some things answer only at times, so the test waits for that moment. The count
            // starts after the wait, or sounds made meanwhile would pass for an answer.
            child.waitFor([&] { return thing->get<Collider>()->isWorking(); });
            sounds = 0;
            EXPECT_TRUE(isWithinReach(thing)) << thing->path();
            child.tap(thing);
            child.wait(0.1f);
            EXPECT_GT(sounds, 0) << thing->path();
        }
    }
}

TEST(HomeScreen, AnEagerSecondTapDoesNotFallThroughToTheDoor) {
    AtHome child;
    child.comeBack(1);
    // One unit above the stove's own position, where a toy lies in front of the door.
    Vec2 pot = findObject("Stove")->position() + Vec2{0, 1};
    child.tap(pot);
    child.tap(pot);
    // Long enough for a door that was wrongly opened to have changed the scene.
    child.wait(2.5f);
    EXPECT_EQ(activeScene(), home);
    // Beside the toy, the same door has to open at the first tap.
    child.tap(findObject("Stove")->position() + Vec2{2.6f, 3.5f});
    child.waitFor("newsubmenuandroid");
}

TEST(HomeScreen, WhoGoesOnTappingAToyIsNotSentThroughTheDoorBehindIt) {
    // A toy that lies before a door, and how often it is tapped; 20 times unless a case says
    // otherwise.
    struct Case {
        int island;
        const char *toy, *door;
        int taps = 20;
    };
    for (auto& [island, toy, door, taps] :
         {Case{0, "Apple1", "Door"}, {0, "Dara", "Door"}, {8, "Curtain", "Door"}, {11, "Monkey", "Mountain", 8}}) {
        AtHome child;
        child.comeBack(island);
        // Waits until the toy really is the foremost thing at its middle, or the first tap might
        // already hit something else.
        child.waitFor([&] { return touchableAt(findObject(toy)->get<Collider>()->bounds().middle()) == findObject(toy); });
        // The place is fixed once. If the toy moves away, later taps go to what is behind it, and
        // the door there must take them as meant for the toy.
        Vec2 place = findObject(toy)->get<Collider>()->bounds().middle();
        for (int i = 0; i < taps; i++) {
            child.tap(place);
            // Twenty taps with these pauses last about 2.6 seconds, like a child that does not
            // stop.
            child.wait(0.13f);
        }
        EXPECT_FALSE(GameManager::instance->buttonLock) << toy;
        child.wait(3);
        EXPECT_EQ(activeScene(), home) << toy;
        // Some seconds after the last tap on the toy, the door has to open again as usual.
        child.tap(findObject(door));
        child.waitFor("newsubmenuandroid");
    }
}

TEST_P(HomeScreenShapes, NoTapAnywhereIsWithoutAnAnswer) {
    AtHome child(playedBefore, GetParam());
    int sounds = 0;
    mixer.setListener([&](auto&) { sounds++; });
    Rect view = mainCamera()->view();
    for (int island = 0; island <= child.lastIsland(); island++) {
        child.comeBack(island);
        std::set<std::string> known;
        // Feels its way over the view in steps of 1.5 by 1.3 units, starting just inside the edge.
        for (float x = view.min.x + 0.1f; x < view.max.x; x += 1.5f)
            for (float y = view.min.y + 0.1f; y < view.max.y; y += 1.3f) {
                auto touched = touchableAt({x, y});
                ASSERT_TRUE(touched) << island << " at " << x << " " << y;
                // Doors and their signs have tests of their own, and a tap on them could leave the
                // scene.
                if (touched->get<IslandDoor>() || touched->get<IslandSign>() || touched->wholeGroup() == "UI") continue;
                // A thing that covers several points is tapped once. The sky is tapped at each
                // point where it is met, since it has to answer wherever nothing else does.
                if (touched->name != "Sky" && !known.insert(touched->path()).second) continue;
                sounds = 0;
                child.tap(Vec2{x, y});
                child.wait(0.1f);
                EXPECT_GT(sounds, 0) << touched->path();
            }
    }
}

TEST(HomeScreen, AnyChildCanPlayThere) { childPlays(home, 600); }

}  // namespace
