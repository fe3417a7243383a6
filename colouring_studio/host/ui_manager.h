#pragma once
#include "colouring_studio/host/painting.h"
#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "engine/sprite.h"

namespace colouring_studio {

/// Leads one step back: from a drawing or a game to the menu, from a thing drawn in between to its game.
class StudioBackButton : public BackButton {
public:
    COMPONENT(StudioBackButton, BackButton)

protected:
    void goToScene() override;
    Event<>& whenLeft() override { return left; }
    bool hasAds() const override { return false; }  // `UIManager` knows where they belong

private:
    static inline Event<> left;
};

/// The device's back key does the same.
class StudioBackKey : public BackKey {
public:
    COMPONENT(StudioBackKey, BackKey)

protected:
    void goBack() override;
};

/// What lies over all scenes of the studio but its menu: the way back, and the trophy when a game is won.
class UIManager : public Manager {
public:
    MANAGER(UIManager, Manager, backButton, winPopup, exitButton, winner, trophyImage, winSound)
    OPERATIONS(UIManager, goBack)
    Ref<Object> backButton, winPopup, exitButton;
    Ref<Object> winner;  ///< where the player dances with its trophy
    Ref<Sprite> trophyImage;
    AudioClip winSound;

    void goBack();
    void showTrophy(GameCategory category);

    void created() override;

private:
    void show(bool isBackShown);
    Routine offerWayOut();
};

}  // namespace colouring_studio
