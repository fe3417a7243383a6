#pragma once
#include <array>

#include "engine/audio.h"
#include "engine/event.h"
#include "engine/figure.h"

/// The pets by their numbers, as the cast calls them.
constexpr std::array<std::string_view, 6> petNames{"kitten", "puppy", "lamb", "cub", "calf", "fox-cub"};

/// A panel with all pets on it.
class PetChoice : public Component {
public:
    COMPONENT(PetChoice, Component)
    OPERATIONS(PetChoice, choose)
    Event<int> onChosen;
    void choose(int id) { onChosen(id); }
};

/// On a menu item that shows a pet: it shows the one that the child has chosen.
class PetCareSubmenuItem : public Component {
public:
    COMPONENT(PetCareSubmenuItem, Component)
    void ChooseIndexAnimationPlay(int value);
    void enabled() override;
    void disabled() override;
};

/// The button that shows the chosen pet, and the panel of all pets that comes out of it. On the first visit it opens by itself.
class PetCareSubMenuCharacterChoose : public Component {
public:
    COMPONENT(PetCareSubMenuCharacterChoose, Component, characterChoosePopUp, blackOverLay, characterBtn, backBtn, closePopUpBtn,
              popUpMoveSound)
    OPERATIONS(PetCareSubMenuCharacterChoose, OnCharacterButtonClick)
    static inline Event<int> ChangeAnimation;  ///< another pet was chosen
    Ref<PetChoice> characterChoosePopUp;
    Ref<Object> blackOverLay;
    Ref<Object> characterBtn, backBtn, closePopUpBtn;
    AudioClip popUpMoveSound;
    bool togle = false;  ///< the panel is open

    void OnCharacterButtonClick();
    void OnCharacterBtnTap(int id);
    void started() override;

private:
    void arrived();
    Vec2 openPlace;
};
