#include "petcare/menu/menu.h"

#include <gtest/gtest.h>

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/pet/chosen_pet.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "petcare/game_menu.h"
#include "petcare/next_scene_thought_bubble.h"
#include "petcare/pet_house.h"
#include "petcare/pet_room.h"

namespace menu {

struct House : Play {
    House() : Play("Menu") { wait(0.5f); }
    Ref<RoomDoor> door(const std::string& scene) const {
        for (auto& one : all<RoomDoor>())
            if (one->sceneName == scene) return one;
        return nullptr;
    }
};

static void answerGate(Play& game) {
    auto sum = GrownUpPopup::instance->viewEquation->text;
    int first = 0, second = 0;
    ASSERT_EQ(std::sscanf(sum.c_str(), "%d + %d", &first, &second), 2) << sum;
    for (char digit : std::to_string(first + second)) GrownUpPopup::instance->typeDigit(digit - '0');
    game.wait(1);
}

TEST(PetsHouse, TheChosenPetGoesIntoTheRooms) {
    House game;
    auto& pets = PetMenu::instance->babies;
    game.tap(pets.at(2));
    EXPECT_EQ(chosenPet, 2);
    game.wait(0.5f);
    game.tap(findObject("NextPet"));
    game.waitFor([] { return chosenPet == 3; }, 1);
    game.press(pets.at(3));
    game.moveTo(pets.at(4)->position());
    game.lift();
    game.waitFor([] { return chosenPet == 2; }, 2);
    game.wait(0.5f);
    game.tap(pets.at(3));
    game.tap(game.door("Kitchen"));
    game.tap(game.door("Bathroom"));
    game.waitFor("Kitchen", 10);
    game.wait(2);
    EXPECT_EQ(activeScene(), "Kitchen") << "the second door was too late";
    EXPECT_EQ(findFirst<PetRoom>()->baby->get<Figure>()->figureName(), "cub");

    NextSceneThoughtBubble::onDreamBubbleClick("Bedroom");
    game.wait(0.6f);
    game.tap(findObject("Onwards"));
    game.waitFor("Bedroom", 10);
}

TEST(PetsHouse, ThePacifierLiesThereAgainAMomentLater) {
    House game;
    game.tap(findObject("Pacifier"));
    EXPECT_FALSE(findObject("Pacifier"));
    EXPECT_TRUE(findObject("PacifierInMouth"));
    game.wait(1.2f);
    EXPECT_TRUE(findObject("Pacifier"));
}

TEST(PetsHouse, AnyTapComfortsAPetThatCries) {
    House game;
    game.waitFor([] { return PetMenu::instance->isCrying; }, 300);
    game.tap(Vec2{0, 4.6f});
    EXPECT_FALSE(PetMenu::instance->isCrying);
    EXPECT_TRUE(PetMenu::instance->babies.at(0)->plays("idle"));
}

TEST(PetsHouse, ThePetThatSaysGoodbyeGoesAlongThoughTheRowIsGliding) {
    House game;
    auto& pets = PetMenu::instance->babies;
    game.press(pets.at(2));
    game.moveTo(pets.at(4)->position());
    game.lift();
    ASSERT_TRUE(PetMenu::instance->row->isMoving());
    game.tap(game.door("Kitchen"));
    int leaving = chosenPet;
    EXPECT_TRUE(pets.at(leaving)->plays("goodbye"));
    game.waitFor("Kitchen", 10);
    EXPECT_EQ(chosenPet, leaving);
}

TEST(PetsHouse, APetFallsSilentWhenAnotherIsChosen) {
    House game;
    auto& pets = PetMenu::instance->babies;
    pets.at(0)->play("mama");
    game.tap(pets.at(1));
    EXPECT_FALSE(pets.at(0)->get<AudioSource>()->isPlaying());
    EXPECT_TRUE(pets.at(1)->get<AudioSource>()->isPlaying());
}

TEST(PetsHouse, NoPetCallsWhileAGrownUpReadsAPage) {
    House game;
    game.wait(3);
    for (auto& page : {PetMenu::instance->settingsPanel, PetMenu::instance->quit}) {
        page->show();
        for (int i = 0; i < 120; i++) {
            game.wait(0.5f);
            ASSERT_TRUE(PetMenu::instance->babies.at(0)->plays("idle")) << page->name;
        }
        page->hide();
    }
}

TEST(PetsHouse, TheRowOfGamesMovesWhileTimeStandsStillBehindIt) {
    House game;
    game.tap(game.door(""));
    game.wait(1);
    for (int i = 0; i < 3; i++) {
        game.tap(findObject("NextGame"));
        game.wait(0.5f);
    }
    game.tap(findObject("FireWork"));
    game.waitFor("FireWork", 10);
}

TEST(PetsHouse, ASignOpensThePanelAtItsGame) {
    House game;
    auto signs = game.all<GameSign>();
    ASSERT_EQ(signs.size(), 3u);
    auto wanted = signs.back()->game;
    game.tap(signs.back());
    game.wait(1);
    auto reel = PetMenu::instance->gamesPanel->getBelow<ScrollView>();
    EXPECT_EQ(reel->content->child(size_t(reel->panel()))->name, wanted);
}

TEST(PetsHouse, NothingIsTouchedBehindThePictureOfTheNextRoom) {
    House game;
    PetHouse::instance->goToScene("Bathroom");
    game.tap(PetMenu::instance->babies.at(2));
    EXPECT_EQ(chosenPet, 0) << "nor in the room that is left";
    game.waitFor("Bathroom", 10);
    game.wait(0.3f);
    ASSERT_TRUE(PetHouse::instance->loadingScreen->isShown());
    auto toy = game.first<Drag>();
    Vec2 place = toy->position();
    game.press(place);
    game.moveTo(Vec2{0, 1});
    EXPECT_EQ(toy->position(), place);
    game.lift();
}

TEST(PetsHouse, TheMudRoomIsEnteredByItsDoorAndLeftByItsButton) {
    House game;
    game.tap(game.door("MudRoom"));
    game.waitFor("MudRoom", 10);
    game.wait(4);
    for (int taps : {1, 2}) {
        EXPECT_EQ(activeScene(), "MudRoom") << "before tap " << taps;
        game.tap(findFirst<DoubleTapToBack>());
        game.wait(0.3f);
    }
    game.waitFor("Menu", 10);
}

TEST(PetsHouse, EachSmallGameLeadsBackToTheDoors) {
    House game;
    std::vector<std::string> games;
    for (auto& one : PetMenu::instance->gamesPanel->getBelow<GameMenu>(true)->games) games.push_back(one->name);
    for (auto& name : games) {
        PetHouse::instance->goToScene(name);
        game.waitFor(name, 10);
        game.wait(2);
        EXPECT_EQ(findFirst<GameBackKey>()->previousSceneName, "Menu") << name << ", for the device's own key";
        for (int taps : {1, 2}) {
            game.tap(findFirst<DoubleTapToBack>());
            game.wait(0.3f * float(taps));
        }
        game.waitFor("Menu", 10);
        game.wait(2);
    }
}

TEST(PetsHouse, AGameThatIsPlayedAgainLeadsBackToTheDoorsAsLongAsTheChildIsInside) {
    House game;
    auto wayBack = [&](const std::string& scene) {
        openScene(scene);
        game.wait(0.5f);
        return findFirst<GameBackKey>()->previousSceneName;
    };
    PetHouse::instance->goToScene("SpaceAdventure");
    game.waitFor("SpaceAdventure", 10);
    game.wait(2);
    EXPECT_EQ(wayBack("MiniGame"), "Menu");
    EXPECT_EQ(wayBack("SpaceAdventure"), "Menu");
    wayBack("Menu");
    EXPECT_EQ(wayBack("SpaceAdventure"), "") << "it was opened elsewhere";
}

TEST(PetsHouse, ARoomThatDoesNotExistStaysClosed) {
    House game;
    auto closed = game.door("MudRoom");
    closed->sceneName = "Attic";
    closed->started();
    EXPECT_TRUE(closed->shutter->isShown());
    game.tap(closed);
    game.wait(4);
    EXPECT_EQ(activeScene(), "Menu");
}

TEST(PetsHouse, GivesSmileysOnceAndKeepsWhatTheChildHas) {
    House game;
    auto& data = GameManager::instance->gameData;
    EXPECT_EQ(data.timesPlayed, 1) << "it was entered without the home screen";
    EXPECT_EQ(data.TotalSmiley, 10) << "more than the first five";
    EXPECT_EQ(std::ranges::count(data.tShirtIsLocked, true), 5);
    EXPECT_EQ(data.hatIsLocked.size(), 16u);
    EXPECT_TRUE(data.shoeIsLocked.at(12) && !data.shoeIsLocked.at(11));
    data.TotalSmiley = 9;
    openScene("Kitchen");
    game.wait(0.5f);
    EXPECT_EQ(data.TotalSmiley, 9);
    EXPECT_EQ(findAll<PetHouse>().size(), 1u);

    data.isDataUpdatedForPhase2 = false;
    data.tShirtIsLocked.assign(20, false);
    settings.set("isItNotVeryFirstTime", 1);
    PetHouse::instance->started();
    EXPECT_EQ(std::ranges::count(data.tShirtIsLocked, true), 0) << "who comes from an earlier version keeps what was bought";
    EXPECT_TRUE(data.isDataUpdatedForPhase2);
    EXPECT_FALSE(settings.has("isItNotVeryFirstTime"));
}

TEST(PetsHouse, SwitchesAreBehindTheGate) {
    House game;
    auto& data = GameManager::instance->gameData;
    data.isMusicOn = true;
    game.tap(findObject("Settings"));
    EXPECT_FALSE(PetMenu::instance->settingsPanel->isShown());
    answerGate(game);
    ASSERT_TRUE(PetMenu::instance->settingsPanel->isShown());
    game.tap(findObject("MusicSwitch"));
    EXPECT_FALSE(data.isMusicOn);
}

TEST(PetsHouse, AsksGrownUpsForStarsUntilOneHasAnswered) {
    std::vector<std::string> opened;
    auto opener = std::exchange(linkOpener, [&](auto& address) { return opened.push_back(address), true; });
    House game;
    auto& data = GameManager::instance->gameData;
    auto isAsked = [&](int starts) {
        data.timesPlayed = starts;
        openScene("Menu");
        game.wait(1);
        return findObject("RateUs") && findObject("RateUs")->isShown();
    };
    EXPECT_FALSE(isAsked(2)) << "this app is in no store";
    settings.set("STOREPAGE", "https://store.example.org/play");
    EXPECT_FALSE(isAsked(1));
    ASSERT_TRUE(isAsked(2));
    EXPECT_TRUE(PetMenu::instance->babies.at(0)->plays("idle")) << "the page speaks, so the pet does not";
    game.tap(findObject("Rate"));
    answerGate(game);
    EXPECT_FALSE(findObject("RateUs") && findObject("RateUs")->isShown());
    EXPECT_EQ(opened, std::vector<std::string>{"https://store.example.org/play"});
    EXPECT_FALSE(isAsked(2));
    linkOpener = opener;
}

TEST(PetsHouse, TellsOfAnotherAppAtEveryOtherVisit) {
    House game;
    AdInHouse::instance->isReady = true;
    AdInHouse::instance->adImage = Texture(200, 100);
    int shown = 0;
    for (int visit = 0; visit < 4; visit++) {
        openScene("Menu");
        game.wait(0.5f);
        shown += bool(game.first<AdInHouseCanvas>());
    }
    EXPECT_EQ(shown, 2);
}

TEST(PetsHouse, AnyChildCanPlayIt) { childPlays("Menu", 600); }

}  // namespace menu
