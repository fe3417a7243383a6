#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pet/chosen_pet.h"

/// The menu of all categories.
class CategoryMenu : public Manager {
public:
    MANAGER(CategoryMenu, Manager, petChoice, treasures, chest, cameraQuestion, music)
    OPERATIONS(CategoryMenu, loadRewardGame, openTreasures, closePopUp)
    Ref<PetChoice> petChoice;
    Ref<Object> treasures;  ///< where the child finds the games with what it has won
    Ref<Object> chest;      ///< the button that opens them
    Ref<PermissionPopup> cameraQuestion;
    AudioClip music;

    /// Opens the game with the pet that the child chooses.
    void choosePetFor(const std::string& game);
    /// Opens the game once a grown-up has allowed the camera.
    void askForCamera(const std::string& game);
    void loadRewardGame(std::string sceneName);
    void openTreasures();
    void closePopUp();
    void started() override;

private:
    void open(Ref<Object> popUp);
    void playWith(int pet);
    std::string petGame;  ///< for which a pet is chosen
};
