#include "core/pet/chosen_pet.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

// ---- Items

void ShowsChosenPet::enabled() {
    PetChooser::onPetChosen.listen(this, &ShowsChosenPet::showPet);
    showPet(chosenPet);
}
void ShowsChosenPet::disabled() { PetChooser::onPetChosen.forget(this); }

void ShowsChosenPet::showPet(int value) {
    for (auto& figure : object().allBelow<Figure>(true))
        if (std::ranges::find(petNames, figure->figureName()) != petNames.end()) figure->become(petNames.at(value));
}

// ---- The panel

void PetChooser::started() {
    openPlace = panel->object().localPosition();
    panel->onChosen.listen(this, &PetChooser::choose);
    panel->hide();
    closeButton->hide();
    shade->hide();
    if (!std::exchange(*hasOpened, true)) after(1.5f, &PetChooser::toggle);
}

void PetChooser::toggle() {
    constexpr float length = 0.35f;
    stopCalls(&PetChooser::toggle);  // it need not open by itself any more
    isOpen = !isOpen;
    shade->hide();
    closeButton->hide();
    petButton->get<Collider>()->setOn(false);
    play(slideSound, {.overlaps = true});
    if (isOpen) {
        panel->show();
        panel->setPosition(petButton->position());
        panel->object().setLocalScale(0.1f);
    }
    scaleTo(panel, isOpen ? 1 : 0.1f, length).ease(Ease::linear);
    Vec2 home = panel->object().parent()->world().inverse()(petButton->position());
    moveLocal(panel, isOpen ? openPlace : home, length).ease(Ease::linear).then([this] { arrived(); });
}

void PetChooser::arrived() {
    petButton->get<Collider>()->setOn(true);
    panel->object().setShown(isOpen);
    closeButton->setShown(isOpen);
    shade->setShown(isOpen);
    backButton->get<Collider>()->setOn(!isOpen);
    otherButtons.reset();
    if (isOpen) otherButtons.emplace(GameManager::instance->buttonLock);
}

void PetChooser::choose(int id) {
    if (!isOpen) return;  // it is closing already
    playClick();
    chosenPet = id;
    onPetChosen(id);
    toggle();
}
