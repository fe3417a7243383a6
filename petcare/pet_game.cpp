/*
 * Gives a small game its music, its ways out through `PetHouse`, and its last page, where the
 * stars come one by one while the pet claps.
 */
#include "petcare/pet_game.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "petcare/pet_house.h"

void PetGame::started() { PetHouse::begin(music); }

void PetGame::returnHome() {
    playClick();
    PetHouse::instance->goBack();
}

void PetGame::replay() {
    playClick();
    PetHouse::instance->goToScene(activeScene());
}

void PetGame::openGameMenuPopup() {
    // `PetHouse::load` holds this lock as it begins to leave the scene. The other two buttons need
    // no such check, since `goToScene` does nothing during a load.
    if (GameManager::instance->buttonLock) return;
    playClick();
    gamesPanel->show();
}

Ref<Pet> PetGame::bringPet(Ref<Object> place) {
    auto pet = copy(objectTemplate("core/pet/pet"), place)->get<Pet>();
    pet->beChosen();
    pet->dress();
    pet->play("wave");
    return pet;
}

void PetGame::complete(int stars) {
    play(AudioClip("fanfare"));
    completePanel->show();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    auto pet = completePanel->getBelow<Pet>();
    pet->beChosen();
    pet->dress();
    pet->play("clap");
    run(giveStars(stars));
}

/// Side by side round the middle, however many there are.
Routine PetGame::giveStars(int stars) {
    for (int i = 0; i < stars; i++) {
        co_await seconds(0.5f);
        constexpr float width = 2.2f, top = 3.75f, fall = 0.8f;
        float aside = float(i) - float(stars - 1) / 2;
        // Three stars stand at -2.2, 0 and 2.2, the outer ones 0.8 lower and tilted by 12 degrees.
        // `at` throws if there are more stars than `allStar` has.
        allStar.at(i)->setLocalPosition({aside * width, top - fall * std::abs(aside)});
        allStar[i]->setTurn(-12 * aside);
        allStar[i]->show();
        punchScale(allStar[i], {0.5f, 0.5f}, 0.5f);
        play(AudioClip("star"), {.overlaps = true});
    }
}
