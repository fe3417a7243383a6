#include "petcare/pet_game.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "petcare/games_manager.h"

void PetGame::started() {
    GameManager::instance->disableClickOnScreen = false;
    GamesManager::instance->disableClickOnScreen = false;
    SoundManager::instance->PlayBackgroundMusic(bgMusic, true);
    FirebaseManager::instance->LogEventSceneName();
}

void PetGame::Home() {
    SoundManager::instance->PlayButtonSound();
    GamesManager::instance->LoadScene("Menu");
}

void PetGame::Replay() {
    SoundManager::instance->PlayButtonSound();
    GamesManager::instance->LoadScene(activeScene());
}

void PetGame::OpenGameMenuPopup() {
    if (GamesManager::instance->disableClickOnScreen) return;
    SoundManager::instance->PlayButtonSound();
    gamesMenuCanvas->show();
}

Ref<Baby> PetGame::bringPet(Ref<Object> place) {
    auto pet = copy(objectTemplate("core/pet/pet"), place)->get<Baby>();
    pet->beChosen();
    pet->dress();
    pet->Play("Greet_HELLO");
    return pet;
}

void PetGame::complete(int stars) {
    play(completePopupSound);
    completePanel->show();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    auto pet = completePanel->getBelow<Baby>();
    pet->beChosen();
    pet->dress();
    pet->Play("Clapping");
    run(giveStars(stars));
}

Routine PetGame::giveStars(int stars) {
    for (int i = 0; i < stars; i++) {
        co_await seconds(0.5f);
        allStar.at(i)->show();
        punchScale(allStar[i], {0.5f, 0.5f}, 0.5f);
        play(AudioClip("star"), {.overlaps = true});
    }
}
