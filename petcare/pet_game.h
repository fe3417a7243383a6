#pragma once
#include "core/pet/baby.h"
#include "engine/text.h"

/// A small game of the pets. It opens from their panel of games, and ends with a page on which the chosen pet is glad.
class PetGame : public Manager {
public:
    COMPONENT(PetGame, Manager, bgMusic, gamesMenuCanvas, completePanel, allStar, completePopupSound)
    OPERATIONS(PetGame, Home, Replay, OpenGameMenuPopup)
    AudioClip bgMusic;
    Ref<Object> gamesMenuCanvas;
    Ref<Object> completePanel;
    std::vector<Ref<Object>> allStar;
    AudioClip completePopupSound{"fanfare"};

    virtual void Home();
    void Replay();
    void OpenGameMenuPopup();
    void started() override;

protected:
    /// The chosen pet comes along, as it is dressed.
    static Ref<Baby> bringPet(Ref<Object> place);
    /// The last page, with so many stars.
    void complete(int stars);

private:
    Routine giveStars(int stars);
};
