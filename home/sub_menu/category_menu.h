#pragma once
#include "core/permissions/permission_popup.h"
#include "core/pet/chosen_pet.h"

/// The menu of all categories.
class CategoryMenu : public Manager {
public:
    MANAGER(CategoryMenu, Manager, characterPopUp, treasures, chest, music)
    OPERATIONS(CategoryMenu, loadRewardGame, openPopUp, openTreasures)
    Ref<Object> characterPopUp;  ///< where the child chooses its pet
    Ref<Object> treasures;       ///< where it finds the games with what it has won
    Ref<Object> chest;           ///< the button that opens them
    AudioClip music;

    void loadRewardGame(std::string sceneName);
    void openPopUp();
    void openTreasures();

    void enabled() override;
    void disabled() override;
    void started() override;

private:
    void open(Ref<Object> popUp);
};

/// Opens the game that was tapped with the pet that is chosen then.
class ChooseCharacterAndOpenScene : public Component {
public:
    COMPONENT(ChooseCharacterAndOpenScene, Component, choice)
    Ref<PetChoice> choice;
    std::string sceneName;

    void setSceneName(std::string name) { sceneName = std::move(name); }
    void enabled() override;
    void disabled() override;

private:
    void open(int id);
};

/// Opens the game that needs the camera once a grown-up has allowed it.
class CameraPermission : public Component {
public:
    COMPONENT(CameraPermission, Component, question)
    Ref<PermissionPopup> question;
    std::string sceneName;

    void cameraButtonClick(std::string name);
    void enabled() override;
    void disabled() override;

private:
    void completeTask();
};
