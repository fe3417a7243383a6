#pragma once
#include "core/game_manager/input_lock.h"
#include "core/player/game_data.h"
#include "engine/event.h"
#include "engine/text.h"
#include "engine/until_closed.h"

/// What every scene relies on: the player's record, the way from scene to scene, the two locks that keep taps out, messages
/// and links. It comes before the first scene and lives as long as the app.
class GameManager : public Manager {
public:
    MANAGER(GameManager, Manager, mainSceneName, disableAllLogInGame, loadingScreen, loadingCamera, notificationPanel,
            notificationText)
    OPERATIONS(GameManager, openFacebook, openYoutube, moreAppsButtonClick, exit)

    GameData gameData;
    InputLock worldLock;  ///< while it is held, nothing in the world answers the finger
    /// Asked by what leads away or opens something: menus, links, sharing, buttons to hold. Other buttons go on answering.
    InputLock buttonLock;
    bool disableAllLogInGame = false;
    static inline UntilClosed<int> gameLoadTimes;  ///< how often the home scene has started since the app was opened

    // ---- From scene to scene

    /// Behind the loading screen, with both locks held until the new scene is there.
    void goToScene(const std::string& sceneName);
    /// The same, but the open scenes stay below it.
    void openOnTop(const std::string& sceneName);
    /// Without loading screen, where the game itself leads on. A child that has just chosen another way goes that one.
    void openAtOnce(const std::string& sceneName);
    /// On top, but without loading screen, and the sounds go on.
    void openQuietly(const std::string& sceneName, std::function<void()> whenOpen);
    /// The main scene is never closed.
    void unloadScene(const std::string& sceneName, std::function<void()> onUnloadComplete);
    void enableLoadingScreen();
    void disableLoadingScreen();
    std::string mainSceneName;
    Ref<Object> loadingScreen, loadingCamera;

    // ---- The player's record

    /// To be called after every change of `gameData`.
    void saveGameData();
    /// Says everything in the language of `gameData`.
    void setLanguageFile();
    /// The digits in the child's language.
    std::string getLocalizedNumber(int number) const;

    // ---- Messages and links

    void showMessage(const std::string& message, float seconds = 3);
    Ref<Object> notificationPanel;
    Ref<Text> notificationText;
    /// Locks the buttons for a moment, so that a second tap opens no second page.
    void openLink(const std::string& link);
    void openFacebook();
    void openYoutube();
    void moreAppsButtonClick();
    std::string moreApps;
    void exit();

    // ---- Where the child has come from

    std::vector<std::string> categoryGames;  ///< the games of the category that the child has entered
    int currentSceneIndex = 0;               ///< the running game among them
    std::string selectedSubmenuName;         ///< where the templates of that category's game icons are
    int selectedMenuId = 0;                  ///< the island of the home screen that was chosen last

    void created() override;
    void started() override;
    void frame() override;
    void appPaused(bool isPaused) override;

private:
    void giveFirstRewards();
    void giveFirstSmileys();
    void keepMessagesBack();
    Routine begin();
    void fetchMoreApps();
    void load(const std::string& sceneName, bool isAdditive);
    Routine loadBehindScreen(std::string sceneName, bool isAdditive);
    Routine loadLightly(std::string sceneName, std::function<void()> whenDone);
    Routine openAfterSound(std::string link);
    bool canLoad(const std::string& sceneName);
    std::string seenScene;
    Call messageEnd;
};
