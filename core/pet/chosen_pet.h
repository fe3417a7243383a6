#pragma once
#include <array>
#include <optional>

#include "core/game_manager/input_lock.h"
#include "engine/audio.h"
#include "engine/event.h"
#include "engine/figure.h"
#include "engine/until_closed.h"

/// The pets by their numbers, as the cast calls them.
constexpr std::array<std::string_view, 6> petNames{"kitten", "puppy", "lamb", "cub", "calf", "fox-cub"};

inline UntilClosed<int> chosenPet;  ///< its number

/// A panel with all pets on it.
class PetChoice : public Component {
public:
    COMPONENT(PetChoice, Component)
    OPERATIONS(PetChoice, choose)
    Event<int> onChosen;
    void choose(int id) { onChosen(id); }
};

/// On a menu item that shows a pet: it shows the one that the child has chosen.
class ShowsChosenPet : public Component {
public:
    COMPONENT(ShowsChosenPet, Component)
    void showPet(int value);
    void enabled() override;
    void disabled() override;
};

/// The button that shows the chosen pet, and the panel of all pets that comes out of it. On the first visit it opens by itself.
class PetChooser : public Component {
public:
    COMPONENT(PetChooser, Component, panel, shade, petButton, backButton, closeButton, slideSound)
    OPERATIONS(PetChooser, toggle)
    static inline Event<int> onPetChosen;
    Ref<PetChoice> panel;
    Ref<Object> shade, petButton, backButton, closeButton;
    AudioClip slideSound;
    bool isOpen = false;
    static inline UntilClosed<bool> hasOpened;  ///< by itself, once

    void toggle();
    void choose(int id);
    void started() override;

private:
    void arrived();
    Vec2 openPlace;
    std::optional<InputLock::Hold> otherButtons;  ///< rest while the panel is open
};
