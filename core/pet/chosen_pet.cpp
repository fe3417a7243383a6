#include "core/pet/chosen_pet.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

// ---- Items

void PetCareSubmenuItem::enabled() {
    PetCareSubMenuCharacterChoose::ChangeAnimation.listen(this, &PetCareSubmenuItem::ChooseIndexAnimationPlay);
    ChooseIndexAnimationPlay(GameManager::instance->petCareCharacterId);
}
void PetCareSubmenuItem::disabled() { PetCareSubMenuCharacterChoose::ChangeAnimation.forget(this); }

void PetCareSubmenuItem::ChooseIndexAnimationPlay(int value) {
    for (auto& figure : object().allBelow<Figure>(true))
        if (std::ranges::find(petNames, figure->figureName()) != petNames.end()) figure->become(petNames.at(value));
}

// ---- The panel

void PetCareSubMenuCharacterChoose::started() {
    openPlace = characterChoosePopUp->object().localPosition();
    characterChoosePopUp->onChosen.listen(this, &PetCareSubMenuCharacterChoose::OnCharacterBtnTap);
    characterChoosePopUp->hide();
    for (Object* one : {closePopUpBtn.get(), blackOverLay.get()}) one->hide();
    if (!std::exchange(GameManager::instance->isFromMainMenuPetCare, true))
        after(1.5f, &PetCareSubMenuCharacterChoose::OnCharacterButtonClick);
}

void PetCareSubMenuCharacterChoose::OnCharacterButtonClick() {
    constexpr float length = 0.35f;
    stopCalls(&PetCareSubMenuCharacterChoose::OnCharacterButtonClick);  // it need not open by itself any more
    togle = !togle;
    blackOverLay->hide();
    closePopUpBtn->hide();
    characterBtn->get<Collider>()->setOn(false);
    play(popUpMoveSound, {.overlaps = true});
    if (togle) {
        characterChoosePopUp->show();
        characterChoosePopUp->setPosition(characterBtn->position());
        characterChoosePopUp->object().setLocalScale(0.1f);
    }
    scaleTo(characterChoosePopUp, togle ? 1 : 0.1f, length).ease(Ease::linear);
    Vec2 home = characterChoosePopUp->object().parent()->world().inverse()(characterBtn->position());
    moveLocal(characterChoosePopUp, togle ? openPlace : home, length).ease(Ease::linear).then([this] { arrived(); });
}

void PetCareSubMenuCharacterChoose::arrived() {
    characterBtn->get<Collider>()->setOn(true);
    characterChoosePopUp->object().setShown(togle);
    closePopUpBtn->setShown(togle);
    blackOverLay->setShown(togle);
    backBtn->get<Collider>()->setOn(!togle);
    GameManager::instance->disableClickOnUI = togle;
}

void PetCareSubMenuCharacterChoose::OnCharacterBtnTap(int id) {
    if (!togle) return;  // it is closing already
    SoundManager::instance->PlayButtonSound();
    GameManager::instance->petCareCharacterId = id;
    ChangeAnimation(id);
    OnCharacterButtonClick();
}
