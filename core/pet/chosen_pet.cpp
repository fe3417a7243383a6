#include "core/pet/chosen_pet.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

// ---- Items

void ShowsChosenPet::enabled() {
    PetChooser::changeAnimation.listen(this, &ShowsChosenPet::showPet);
    showPet(chosenPet);
}
void ShowsChosenPet::disabled() { PetChooser::changeAnimation.forget(this); }

void ShowsChosenPet::showPet(int value) {
    for (auto& figure : object().allBelow<Figure>(true))
        if (std::ranges::find(petNames, figure->figureName()) != petNames.end()) figure->become(petNames.at(value));
}

// ---- The panel

void PetChooser::started() {
    openPlace = characterChoosePopUp->object().localPosition();
    characterChoosePopUp->onChosen.listen(this, &PetChooser::choose);
    characterChoosePopUp->hide();
    for (Object* one : {closePopUpButton.get(), blackOverLay.get()}) one->hide();
    if (!std::exchange(*hasOpened, true)) after(1.5f, &PetChooser::onCharacterButtonClick);
}

void PetChooser::onCharacterButtonClick() {
    constexpr float length = 0.35f;
    stopCalls(&PetChooser::onCharacterButtonClick);  // it need not open by itself any more
    toggled = !toggled;
    blackOverLay->hide();
    closePopUpButton->hide();
    characterButton->get<Collider>()->setOn(false);
    play(popUpMoveSound, {.overlaps = true});
    if (toggled) {
        characterChoosePopUp->show();
        characterChoosePopUp->setPosition(characterButton->position());
        characterChoosePopUp->object().setLocalScale(0.1f);
    }
    scaleTo(characterChoosePopUp, toggled ? 1 : 0.1f, length).ease(Ease::linear);
    Vec2 home = characterChoosePopUp->object().parent()->world().inverse()(characterButton->position());
    moveLocal(characterChoosePopUp, toggled ? openPlace : home, length).ease(Ease::linear).then([this] { arrived(); });
}

/// The others rest while the panel is open.
static Routine holdButtons(Ref<Object> panel) {
    InputLock::Hold still(GameManager::instance->buttonLock);
    co_await until([&panel] { return !panel || !panel->isShown(); });
}

void PetChooser::arrived() {
    characterButton->get<Collider>()->setOn(true);
    characterChoosePopUp->object().setShown(toggled);
    closePopUpButton->setShown(toggled);
    blackOverLay->setShown(toggled);
    backButton->get<Collider>()->setOn(!toggled);
    if (toggled) run(holdButtons(characterChoosePopUp));
}

void PetChooser::choose(int id) {
    if (!toggled) return;  // it is closing already
    playClick();
    chosenPet = id;
    changeAnimation(id);
    onCharacterButtonClick();
}
