#pragma once
#include "colouring_studio/host/characters.h"

namespace colouring_studio {

/// The game that belongs to a page of the menu.
struct CategoryGame {
    GameCategory gameCategory = GameCategory::animal;
    std::string sceneName;
    Picture trophySprite;
    RECORD(CategoryGame, gameCategory, sceneName, trophySprite)
};

/// Goes from one scene of the studio to the next. While it is on its way, other wishes are not heard.
class GameSceneManager : public Manager {
public:
    MANAGER(GameSceneManager, Manager, games, menuScene, drawingScene, curtain)
    std::vector<CategoryGame> games;
    std::string menuScene, drawingScene;
    Ref<Object> curtain;  ///< closes over a change of scenes
    GameMode currentMode = GameMode::menu;

    void changeMode(GameMode gameMode);
    /// The game that the next one is.
    void chooseGame(GameCategory category) { this->category = category; }
    const CategoryGame& game() const { return dataOf(category); }
    const CategoryGame& dataOf(GameCategory category) const;
    bool isChanging() const { return isOnItsWay; }

    void created() override;

private:
    Routine change(GameMode to);
    Routine endQuickDraw();
    Routine close(std::string scene);
    Routine open(std::string scene);
    Routine drawCurtain(bool isClosing);
    std::string sceneOf(GameMode mode) const;

    GameCategory category = GameCategory::animal;
    std::string shown;  ///< the scene on top of the host
    bool isOnItsWay = false;
};

}  // namespace colouring_studio
