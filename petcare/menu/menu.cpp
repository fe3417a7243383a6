#include "petcare/menu/menu.h"

#include "core/analytics/firebase_manager.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "petcare/games_manager.h"

namespace menu {

constexpr float chosenSize = 0.96f, otherSize = 0.7f;

// ---- Rooms and games

void RoomDoor::tapped() {
    auto& house = *MenuManager::instance;
    if (sceneName.empty()) return house.OpenGameMenu();
    if (isOpen()) return house.ClickOnPlayButton(sceneName);
    play(AudioClip("giggle"), {.overlaps = true});
    shakeTurn(shutter, 8, 0.5f);
}

void MenuManager::OpenGameMenu() {
    if (GamesManager::instance->disableClickOnScreen) return;
    SoundManager::instance->PlayButtonSound();
    gamesMenuCanvas->show();
}

void MenuManager::ClickOnPlayButton(const std::string& sceneName) {
    if (GamesManager::instance->disableClickOnScreen) return;
    SoundManager::instance->PlayButtonSound();
    chosen()->Play("Baby_Bye");
    GamesManager::instance->LoadScene(sceneName);
}

// ---- For grown-ups

void MenuManager::AskGrownUp() {
    SoundManager::instance->PlayButtonSound();
    GrownUpPopup::instance->AddOnParentAccessListener([this] { SettingsCanvas->show(); });
}

void GrownUpPage::enabled() {
    auto& data = GameManager::instance->gameData;
    soundOnOffImage->picture = onOffSprites.at(data.isSoundOn ? 0 : 1);
    musicOnOffImage->picture = onOffSprites.at(data.isMusicOn ? 0 : 1);
}

void GrownUpPage::SoundToggle() {
    SoundManager::instance->ToggleSound();
    enabled();
}

void GrownUpPage::MusicToggle() {
    SoundManager::instance->ToggleMusic();
    enabled();
}

void StarsLink::openPage() const {
    SoundManager::instance->PlayButtonSound();
    openStarsPage();
}

/// A question for stars, or another app at every other visit.
void MenuManager::greetGrownUps() {
    auto& app = *GameManager::instance;
    int starts = app.gameData.timesPlayed;
    if (starts >= 2 && mayAskForStars() && (starts == 2 || randomInt(0, 3) == 0))
        ShowRateUsCanvas();
    else if (GamesManager::gameLoadTimes % 2 == 0 && app.isInHouseAdReady && !app.gameData.isInHouseAdClicked)
        app.inhouseAds->ShowInHouseAdCanvas();
}

// ---- Pets

void MenuManager::started() {
    GamesManager::instance->disableClickOnScreen = false;
    GameManager::instance->disableClickOnScreen = false;
    GamesManager::gameLoadTimes++;
    GamesManager::instance->isFromToyRoom = false;
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    FirebaseManager::instance->LogEventSceneName();
    for (auto& pet : allBaby) {
        pet->get<Figure>()->lookAtFinger();
        pet->dress();
    }
#ifdef DEBUG_BUILD
    levelDesign->show();
#endif
    greetGrownUps();
    showChosen();
    chosen()->Play("Greet_HELLO");
    run(callNowAndThen());
    run(pulseDoors());
}

Ref<Baby> MenuManager::chosen() const { return allBaby.at(GameManager::instance->petCareCharacterId); }

void WaitingPet::pressed() {
    if (!isPointerOverInterface()) MenuManager::instance->choose(get<Baby>());
}

void MenuManager::choose(Ref<Baby> pet) {
    if (GamesManager::instance->disableClickOnScreen || GameManager::instance->disableClickOnScreen) return;
    stopCrying();
    pacifierInMouth->hide();
    if (pet == chosen()) return pet->Play("Touch_Head");
    GameManager::instance->petCareCharacterId = static_cast<int>(std::ranges::find(allBaby, pet) - allBaby.begin());
    showChosen();
    copyAt(objectTemplate("core/effects/hearts"), pet->position() + Vec2{0, 2.4f});
    pet->Play("Greet_HELLO");
}

void MenuManager::showChosen() {
    for (auto& pet : allBaby) scaleTo(pet, pet == chosen() ? chosenSize : otherSize, 0.3f).ease(Ease::backOut);
}

Routine MenuManager::callNowAndThen() {
    while (true) {
        co_await seconds(static_cast<float>(randomInt(10, 20)));
        if (GamesManager::instance->disableClickOnScreen) continue;
        int call = randomInt(0, 3);
        if (call > 0) {
            pacifier->hide();  // it has calmed down by itself
            chosen()->Play(call == 1 ? "Baby_Idle_Mama" : "Greet_HELLO");
        } else if (!std::exchange(isCrying, true)) {
            chosen()->Play("Baby_Crying");
            pacifier->setPosition(chosen()->position() + Vec2{0, 3.6f});
            pacifier->show();
        }
    }
}

void MenuManager::stopCrying() {
    if (!std::exchange(isCrying, false)) return;
    pacifier->hide();
    chosen()->Play("Baby_All_Through");
}

void MenuManager::SuckPacifier() {
    stopCrying();
    chosen()->Play("Pacifier");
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
