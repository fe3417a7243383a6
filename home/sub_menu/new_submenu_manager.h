#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// The menu of all categories.
class NewSubmenuManager : public Manager {
public:
    MANAGER(NewSubmenuManager, Manager, characterPopUp, bgClip)
    OPERATIONS(NewSubmenuManager, LoadRewardGame, MoreAppsButtonClick, YouTubeButtonClick, OpenPopUP, ClosePopUp)
    Ref<Object> characterPopUp;  ///< where the child chooses its pet
    AudioClip bgClip;

    void LoadRewardGame(std::string sceneName);
    void MoreAppsButtonClick();
    void YouTubeButtonClick();
    void OpenPopUP();
    void ClosePopUp();

    void enabled() override;
    void disabled() override;
    void started() override;
};

/// A pet of that choice: a touch opens the game with it.
class ChooseCharacterAndOpenScene : public Component {
public:
    COMPONENT(ChooseCharacterAndOpenScene, Component, id)
    int id = 0;
    std::string sceneName;

    void SetSceneName(std::string name) { sceneName = std::move(name); }
    void created() override;
    void pressed() override;
};
