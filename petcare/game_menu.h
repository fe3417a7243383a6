#pragma once
#include "engine/interface/rows.h"

/// The panel with the pets' small games. Time stands still while it is open.
class GameMenu : public Component {
public:
    COMPONENT(GameMenu, Component, games, grid)
    OPERATIONS(GameMenu, loadGame)
    std::vector<Ref<Object>> games;  ///< each called like its scene
    Ref<Grid> grid;
    void loadGame(std::string sceneName);
    void enabled() override;
    void disabled() override;
};
