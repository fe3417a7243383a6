#pragma once
#include "colouring_studio/host/characters.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "engine/until_closed.h"

namespace colouring_studio {

/// The game that belongs to a page of the menu.
struct CategoryGame {
    GameCategory gameCategory = GameCategory::Animal;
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
    GameMode currentMode = GameMode::Menu;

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

    GameCategory category = GameCategory::Animal;
    std::string shown;  ///< the scene on top of the host
    bool isOnItsWay = false;
};

/// Starts the studio: its sounds, what the child has coloured on earlier days, and the first scene.
class GameInitializer : public Manager {
public:
    MANAGER(GameInitializer, Manager, menuMusic, drawMusic, sounds, splashScreen, version, opening)
    AudioClip menuMusic, drawMusic;
    Ref<Object> sounds;
    Ref<Animator> splashScreen;  ///< a box of paints that opens
    Ref<Text> version;           ///< of the app
    AudioClip opening;

    /// For the managers of the other scenes: whether the host is there. Where one is opened alone, the host comes, and then opens
    /// that scene with the first figure of the category.
    static bool isHosting(GameMode mode, GameCategory category = GameCategory::Animal);

    void created() override;
    void destroyed() override;
    void started() override;

private:
    void changeMusic(GameMode mode) const;
    void showBanner(GameMode mode) const;
    Routine openBox();
    void chooseFirstFigure() const;

    static inline UntilClosed<std::optional<GameMode>> firstMode;  ///< where a scene was opened alone
    static inline UntilClosed<GameCategory> firstCategory{GameCategory::Animal};
};

}  // namespace colouring_studio
