#pragma once
#include "engine/object.h"

/// The panel with the pets' small games. Time stands still while it is open.
class GameMenu : public Component {
public:
    COMPONENT(GameMenu, Component, games)
    OPERATIONS(GameMenu, loadGame, goHome)
    std::vector<Ref<Object>> games;  ///< each called like its scene
    void loadGame(std::string sceneName);
    void goHome();
    void created() override;
    void enabled() override;
    void disabled() override;
};
