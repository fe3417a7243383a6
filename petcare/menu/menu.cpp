#include "petcare/menu/menu.h"

#include "core/analytics/analytics_manager.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "petcare/pet_house_manager.h"

namespace menu {

constexpr float chosenSize = 0.96f, otherSize = 0.7f;

// ---- Rooms and games

void RoomDoor::tapped() {
    auto& house = *MenuManager::instance;
    if (sceneName.empty()) return house.openGameMenu();
    if (isOpen()) return house.clickOnPlayButton(sceneName);
    play(AudioClip("giggle"), {.overlaps = true});
    shakeTurn(shutter, 8, 0.5f);
}

void MenuManager::openGameMenu() {
    if (PetHouseManager::instance->disableClickOnScreen) return;
    SoundManager::instance->playButtonSound();
    gamesMenuCanvas->show();
}

void MenuManager::clickOnPlayButton(const std::string& sceneName) {
    if (PetHouseManager::instance->disableClickOnScreen) return;
    SoundManager::instance->playButtonSound();
    chosen()->play("Baby_Bye");
    PetHouseManager::instance->goToScene(sceneName);
}

// ---- For grown-ups

void MenuManager::askGrownUp() {
    SoundManager::instance->playButtonSound();
    GrownUpPopup::instance->addOnParentAccessListener([this] { settingsCanvas->show(); });
}

void GrownUpPage::enabled() {
    auto& data = GameManager::instance->gameData;
    soundOnOffImage->picture = onOffSprites.at(data.isSoundOn ? 0 : 1);
    musicOnOffImage->picture = onOffSprites.at(data.isMusicOn ? 0 : 1);
}

void GrownUpPage::soundToggle() {
    SoundManager::instance->toggleSound();
    enabled();
}

void GrownUpPage::musicToggle() {
    SoundManager::instance->toggleMusic();
    enabled();
}

void StarsLink::openPage() const {
    SoundManager::instance->playButtonSound();
    openStarsPage();
}

/// A question for stars, or another app at every other visit.
void MenuManager::greetGrownUps() {
    auto& app = *GameManager::instance;
    int starts = app.gameData.timesPlayed;
    if (starts >= 2 && mayAskForStars() && (starts == 2 || randomInt(0, 3) == 0))
        showRateUsCanvas();
    else if (PetHouseManager::gameLoadTimes % 2 == 0 && app.isInHouseAdReady && !app.gameData.isInHouseAdClicked)
        app.inHouseAds->showInHouseAdCanvas();
}

// ---- Pets

void MenuManager::started() {
    PetHouseManager::instance->disableClickOnScreen = false;
    GameManager::instance->disableClickOnScreen = false;
    PetHouseManager::gameLoadTimes++;
    PetHouseManager::instance->isFromToyRoom = false;
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    AnalyticsManager::instance->logEventSceneName();
    for (auto& pet : allBaby) {
        pet->get<Figure>()->lookAtFinger();
        pet->dress();
    }
#ifdef DEBUG_BUILD
    levelDesign->show();
#endif
    greetGrownUps();
    showChosen();
    chosen()->play("Greet_HELLO");
    run(callNowAndThen());
    run(pulseDoors());
}

Ref<Pet> MenuManager::chosen() const { return allBaby.at(GameManager::instance->petCareCharacterId); }

void WaitingPet::pressed() {
    if (!isPointerOverInterface()) MenuManager::instance->choose(get<Pet>());
}

void MenuManager::choose(Ref<Pet> pet) {
    if (PetHouseManager::instance->disableClickOnScreen || GameManager::instance->disableClickOnScreen) return;
    stopCrying();
    pacifierInMouth->hide();
    if (pet == chosen()) return pet->play("Touch_Head");
    GameManager::instance->petCareCharacterId = static_cast<int>(std::ranges::find(allBaby, pet) - allBaby.begin());
    showChosen();
    copyAt(objectTemplate("core/effects/hearts"), pet->position() + Vec2{0, 2.4f});
    pet->play("Greet_HELLO");
}

void MenuManager::showChosen() {
    for (auto& pet : allBaby) scaleTo(pet, pet == chosen() ? chosenSize : otherSize, 0.3f).ease(Ease::backOut);
}

Routine MenuManager::callNowAndThen() {
    while (true) {
        co_await seconds(static_cast<float>(randomInt(10, 20)));
        if (PetHouseManager::instance->disableClickOnScreen) continue;
        int call = randomInt(0, 3);
        if (call > 0) {
            pacifier->hide();  // it has calmed down by itself
            chosen()->play(call == 1 ? "Baby_Idle_Mama" : "Greet_HELLO");
        } else if (!std::exchange(isCrying, true)) {
            chosen()->play("Baby_Crying");
            pacifier->setPosition(chosen()->position() + Vec2{0, 3.6f});
            pacifier->show();
        }
    }
}

void MenuManager::stopCrying() {
    if (!std::exchange(isCrying, false)) return;
    pacifier->hide();
    chosen()->play("Baby_All_Through");
}

void MenuManager::suckPacifier() {
    stopCrying();
    chosen()->play("Pacifier");
    pacifierInMouth->setPosition(chosen()->get<Figure>()->point("mouth"));
    pacifierInMouth->show();
    after(2.2f, [this] { pacifierInMouth->hide(); });
}

Routine MenuManager::pulseDoors() {
    while (true) {
        std::vector<Ref<RoomDoor>> open;
        for (auto& door : findAll<RoomDoor>())
            if (door->isOpen()) open.push_back(door);
        Ref<Object> door = randomOf(open);
        auto pulse = scaleTo(door, 1.1f, 0.3f).loops(0, Loop::backAndForth);
        co_await seconds(3);
        pulse.stop();
        scaleTo(door, 1, 0.2f);
        co_await seconds(2);
    }
}

}  // namespace menu
