#pragma once
#include "core/pet/pet.h"
#include "engine/text.h"

/// A small game of the pets. It opens from their panel of games, and ends with a page on which the chosen pet is glad.
class PetGame : public Manager {
public:
    COMPONENT(PetGame, Manager, music, gamesPanel, completePanel, allStar)
    OPERATIONS(PetGame, returnHome, replay, openGameMenuPopup)
    AudioClip music;
    Ref<Object> gamesPanel;
    Ref<Object> completePanel;
    std::vector<Ref<Object>> allStar;

    void returnHome();
    void replay();
    void openGameMenuPopup();
    void started() override;

protected:
    /// The chosen pet comes along, as it is dressed.
    static Ref<Pet> bringPet(Ref<Object> place);
    /// The last page, with so many stars.
    void complete(int stars);

private:
    Routine giveStars(int stars);
};
