/*
 * Plays the home screen as a child would and checks how its things answer. The fixture saves a
 * game, opens the scene and goes to one island; the tests then tap, let time pass and look at what
 * is shown, switched on or heard. Their waits are fitted to the durations in props.cpp and have to
 * change along with them.
 */
#include "home/home_screen/props.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/pet/pet.h"
#include "core/player/saved_game.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/play.h"
#include "home/home_screen/home_screen.h"

namespace {

/// A child that has come to an island.
class OnIsland : public Play {
public:
    explicit OnIsland(int island, GameData data = {.loadingMainmenuNotForVeryFirstTime = true})
        : Play("0_HomeScreen", [&] {
              data.timesPlayed = 1;
              data.isSoundOn = true;
              SavedGame::save(data);
          }) {
        GameManager::instance->selectedMenuId = island;
        HomeScreen::instance->showIsland();
        wait(0.1f);
        // Set only after the wait, so that heard leaves out what started while the child was
        // arriving.
        mixer.setListener([this](auto& clip) { heard.push_back(clip.name()); });
    }
    std::vector<std::string> heard;
};

TEST(HomeProps, AnAppleSwellsBurstsAndGrowsAnew) {
    OnIsland child(0);
    auto apple = child.first<BurstingApple>();
    auto size = [&] { return apple->object().localScale().x; };
    child.tap(apple);
    child.wait(0.5f);
    child.tap(apple);
    EXPECT_GT(size(), 1) << "a tap while it grows does nothing";
    child.wait(0.6f);
    // Growing takes 1 s and 1.1 s have passed. Had the tap at 0.5 s started it again, the apple
    // would still be below 1.3.
    EXPECT_EQ(size(), 1.3f);
    child.tap(apple);
    EXPECT_EQ(size(), 0);
    // The apple stays away for 2 s and grows back in 0.1 s, so 2.2 s is just enough.
    child.wait(2.2f);
    EXPECT_EQ(size(), 1);
}

TEST(HomeProps, ZazCanBeTouchedWhileHisWindowIsOpen) {
    OnIsland child(1);
    auto window = child.first<ShutteredWindow>();
    child.tap(window->position() + Vec2{0.85f, 0});
    EXPECT_FALSE(window->inside->isShown());
    child.tap(window);
    EXPECT_TRUE(window->inside->isShown());
    // Otherwise the sound of the window itself would stand before the name.
    child.heard.clear();
    child.tap(findObject("Zaz"));
    EXPECT_EQ(child.heard, std::vector<std::string>{"words/zaz"});
}

TEST(HomeProps, TheHauntedHouseTakesTurnsAndTheCoffinsChange) {
    OnIsland child(3);
    child.waitFor([&] { return bool(findObject("MummyCoffin")); }, 8);
    EXPECT_FALSE(findObject("VampireCoffin"));
    auto house = findObject("Spooky")->getBelow<HauntedHouse>();
    for (auto& [sound, seconds] : {std::pair{"dracula-laugh", 6.f}, {"dara-laugh", 3.1f}, {"dracula-laugh", 6.f}}) {
        child.heard.clear();
        child.tap(house->position() + Vec2{0, 2.6f});
        EXPECT_EQ(child.heard, std::vector<std::string>{sound});
        // Looks 0.2 s before the end of the rest and 0.1 s after it: for 6 s, at 5.8 and at 6.1.
        child.wait(seconds - 0.2f);
        EXPECT_FALSE(house->get<Collider>()->isOn());
        child.wait(0.3f);
        EXPECT_TRUE(house->get<Collider>()->isOn());
    }
}

TEST(HomeProps, EachTimeTheCurtainOpensSomebodyElseSings) {
    OnIsland child(8);
    auto curtain = child.first<FigureCurtain>();
    size_t count = curtain->figures.size();
    for (size_t times = 1; times <= count; times++) {
        child.tap(curtain);
        // Longer than the 1.6 s for which the curtain rests, or the next tap would find its
        // collider off.
        child.wait(1.8f);
        for (size_t i = 0; i < count; i++) EXPECT_EQ(curtain->figures[i]->isShown(), i == times % count) << times;
    }
}

TEST(HomeProps, ATapMaySlideByLessThanHalfAUnit) {
    OnIsland child(8);
    auto curtain = child.first<FigureCurtain>();
    Vec2 place = curtain->get<Collider>()->bounds().middle();
    // The slide of 0.55 has to come first. It is no tap and leaves the collider on, while the one
    // of 0.45 puts the curtain to rest, and a press after it would not be answered.
    for (bool isTap : {false, true}) {
        child.press(place);
        child.moveTo(place + Vec2{isTap ? 0.45f : 0.55f, 0});
        child.lift();
        EXPECT_EQ(curtain->get<Collider>()->isOn(), !isTap);
    }
}

TEST(HomeProps, ACurtainThatWasLeftInAHurryStillAnswers) {
    OnIsland child(8);
    auto curtain = child.first<FigureCurtain>();
    child.tap(curtain);
    // Goes away while the curtain still rests and comes back. The two waits make up the 1.6 s
    // after which the collider must be on again.
    for (auto arrow : {"RightArrow", "LeftArrow"}) {
        child.tap(findObject(arrow));
        child.wait(0.8f);
    }
    EXPECT_TRUE(curtain->get<Collider>()->isOn());
}

TEST(HomeProps, EachPaintPotSplashesToItsEnd) {
    std::vector<float> samples;
    OnIsland child(7);
    mixer.setRecorder([&](auto& frame) { samples.insert(samples.end(), frame.begin(), frame.end()); });
    auto loudness = [&](float seconds) {
        samples.clear();
        child.wait(seconds);
        return *std::ranges::max_element(samples);
    };
    GameManager::instance->gameData.isMusicOn = false;
    SoundManager::instance->stopMusic();
    child.wait(1);
    // Without silence here, the loudness at the end would prove nothing about the pots.
    ASSERT_EQ(loudness(0.2f), 0);
    child.tap(findObject("RedPot"));
    child.wait(0.6f);
    child.tap(findObject("BluePot"));
    child.wait(0.2f);
    // Each toy stops its own voice when its time is up. If they shared one, the end of the red
    // pot's turn could silence the blue one.
    EXPECT_GT(loudness(0.1f), 0);
}

TEST(HomeProps, TuvoDucksBehindTheBushAndComesBack) {
    OnIsland child(10);
    auto bush = child.first<HidingBush>();
    float seen = bush->tuvo->localPosition().y;
    child.tap(bush);
    child.wait(0.6f);
    EXPECT_EQ(bush->tuvo->localPosition().y, -3);
    // Ducking, waiting and rising take 2.5 s together; with the 0.6 s before, 3.1 s have passed.
    child.wait(2.5f);
    EXPECT_EQ(bush->tuvo->localPosition().y, seen);
}

TEST(HomeProps, BadgesShowWhatIsNew) {
    OnIsland child(4, {.loadingMainmenuNotForVeryFirstTime = true,
                       .dataIsSavedForPhase4 = true,
                       .showRewardNotification = {false, true, false}});
    // Badges first show their state after 0.3 s. One without an id would be lit too, so the check
    // relies on there being none among those found.
    child.wait(0.5f);
    for (auto& badge : child.all<RewardBadge>()) EXPECT_EQ(badge->get<Sprite>()->isOn(), badge->id == 1) << badge->id;
}

TEST(HomeProps, TalesAreToldInEnglishElsewhereThereAreCars) {
    OnIsland child(5);
    auto shows = [](const char* island) { return bool(findObject(island)); };
    EXPECT_TRUE(shows("Tales") && !shows("Cars"));
    GameManager::instance->gameData.language = static_cast<int>(Language::deutsch);
    // Changing the number alone does not call refresh(); this makes the change known to those who
    // listen.
    GameManager::instance->setLanguageFile();
    EXPECT_TRUE(!shows("Tales") && shows("Cars"));
    EXPECT_EQ(findObject("TalesOrCars")->child("Title")->get<Text>()->text, "Autos");
}

TEST(HomeProps, ThePetWearsWhatItWoreLast) {
    OnIsland child(0);
    auto& game = *GameManager::instance;
    Garment cap;
    cap.picture = Picture("knit-cap 1.05");
    // Outfit and choice are set while the child is still on island 0, because HomePet dresses the
    // pet once, when it starts.
    PetOutfits::instance->outfits[2].garments.assign(6, cap);
    chosenPet = 2;
    game.selectedMenuId = 2;
    HomeScreen::instance->showIsland();
    child.wait(0.1f);
    auto pet = child.first<Pet>();
    EXPECT_EQ(pet->get<Figure>()->figureName(), "lamb");
    EXPECT_EQ(pet->clothes->child("Hat")->get<Sprite>()->picture, cap.picture);
}

}  // namespace
