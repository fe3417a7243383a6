#include "petcare/menu/menu.h"

#include "core/back/back_key.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/helpers/draw.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "petcare/pet_house.h"

namespace menu {

// ---- Rooms and games

void RoomDoor::tapped() {
    auto& house = *PetMenu::instance;
    if (sceneName.empty()) return house.openGameMenu();
    if (isOpen()) return house.enter(sceneName);
    play(AudioClip("giggle"), {.overlaps = true});
    shakeTurn(shutter, 8, 0.5f);
}

void GameSign::tapped() { PetMenu::instance->openGameMenu(game); }

void PetMenu::openGameMenu(const std::string& game) {
    playClick();
    chosen()->get<AudioSource>()->stop();
    gamesPanel->show();
    if (game.empty()) return;
    auto reel = gamesPanel->getBelow<ScrollView>();
    reel->goTo(reel->content->child(game)->index());
}

void PetMenu::putUpSigns() {
    std::erase_if(signs, [](auto& sign) { return !sceneExists(sign->game); });
    auto shown = draw(static_cast<int>(signs.size()), static_cast<int>(signPlaces.size()));
    for (size_t i = 0; i < shown.size(); i++) {
        signs[shown[i]]->object().setPosition(signPlaces[i]->position());
        signs[shown[i]]->show();
    }
}

void PetMenu::enter(const std::string& sceneName) {
    playClick();
    if (row->panel() == chosenPet) choose(inTheMiddle());  // none was tapped, but the row may still glide
    row->isLocked = true;
    chosen()->play("goodbye");
    PetHouse::instance->goToScene(sceneName);
}

// ---- For grown-ups

void PetMenu::askGrownUp() {
    playClick();
    GrownUpPopup::instance->askThen([this] { settingsPanel->show(); });
}

void GrownUpPage::enabled() {
    auto& data = GameManager::instance->gameData;
    soundSwitch->picture = switchPictures.at(data.isSoundOn ? 0 : 1);
    musicSwitch->picture = switchPictures.at(data.isMusicOn ? 0 : 1);
}

void GrownUpPage::toggleSound() {
    SoundManager::instance->toggleSound();
    enabled();
}

void GrownUpPage::toggleMusic() {
    SoundManager::instance->toggleMusic();
    enabled();
}

void StarsLink::openPage() const {
    playClick();
    openStarsPage();
}

void FilmsLink::openPage() const {
    playClick();
    GameManager::instance->openYoutube();
}

/// A question for stars, or another app at every other visit.
void PetMenu::greetGrownUps() {
    auto& app = *GameManager::instance;
    int starts = app.gameData.timesPlayed;
    if (starts >= 2 && mayAskForStars() && (starts == 2 || randomInt(0, 3) == 0))
        showRateUs();
    else if (PetHouse::gameLoadTimes % 2 == 0 && AdInHouse::instance->isReady && !app.gameData.isInHouseAdClicked)
        AdInHouse::instance->showInHouseAdCanvas();
}

// ---- Pets

void PetMenu::started() {
    PetHouse::begin(music);
    if (PetHouse::gameLoadTimes++ == 0) {
        GameManager::instance->gameData.timesPlayed++;
        GameManager::instance->saveGameData();
    }
    PetHouse::instance->isFromToyRoom = false;
    for (auto& pet : babies) {
        pet->get<Figure>()->lookAtFinger();
        pet->dress();
    }
#ifdef DEBUG_BUILD
    levelDesign->show();
#endif
    gamesPanel->child("House")->hide();  // it is here
    putUpSigns();
    greetGrownUps();
    findFirst<GameBackKey>()->leaving.add(this, [this] {
        playClick();
        quit->show();
    });
    row->setPlace(row->content->get<EndlessRow>()->placeFor(chosenPet));
    if (!GameManager::instance->worldLock) chosen()->play("wave");  // else a page speaks to grown-ups
    run(callNowAndThen());
    run(pulseDoors());
}

Ref<Pet> PetMenu::chosen() const { return babies.at(chosenPet); }
Ref<Pet> PetMenu::inTheMiddle() const { return babies.at(row->content->get<EndlessRow>()->middle()); }

void PetMenu::frame() {
    if (isPointerPressed() && !GameManager::instance->worldLock) stopCrying();
    sizeByPlace();
    pacifierInMouth->setPosition(chosen()->get<Figure>()->point("mouth"));
    if (!row->isMoving() && inTheMiddle() != chosen()) choose(inTheMiddle());
}

/// They grow towards the middle. At the ends of the row, where one comes in as another leaves, there is nothing to be seen of
/// them.
void PetMenu::sizeByPlace() {
    constexpr float chosenSize = 0.9f, otherSize = 0.7f, pace = 2.06f;
    for (auto& pet : babies) {
        float away = std::abs(pet->position().x) / pace;  // in pets
        float size = away < 1 ? mix(chosenSize, otherSize, away) : otherSize * std::clamp((2.5f - away) * 2, 0.f, 1.f);
        pet->object().setLocalScale(size);
    }
}

void WaitingPet::tapped() { PetMenu::instance->choose(get<Pet>()); }

void PetMenu::choose(Ref<Pet> pet) {
    stopCrying();
    pacifierInMouth->hide();
    row->goTo(pet->number());
    if (pet == chosen()) return;
    chosen()->get<AudioSource>()->stop();
    chosenPet = pet->number();
    copyAt(objectTemplate("core/effects/hearts"), {0, pet->position().y + 2.4f});
    pet->play("wave");
}

Routine PetMenu::callNowAndThen() {
    while (true) {
        co_await seconds(static_cast<float>(randomInt(10, 20)));
        if (GameManager::instance->worldLock) continue;
        int call = randomInt(0, 3);
        if (call > 0) {
            chosen()->play(call == 1 ? "mama" : "wave");
        } else if (!std::exchange(isCrying, true)) {
            chosen()->play("cry");
            pacifier->play("invite");
        }
    }
}

void PetMenu::stopCrying() {
    if (!std::exchange(isCrying, false)) return;
    pacifier->play("idle");
    if (chosen()->plays("cry")) chosen()->play("idle");
}

/// Then it lies in the grass again.
void PetMenu::suckPacifier() {
    chosen()->play("suck");
    pacifierInMouth->show();
    pacifier->object().hide();
    after(1, [this] {
        pacifierInMouth->hide();
        pacifier->object().show();
    });
}

Routine PetMenu::pulseDoors() {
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
