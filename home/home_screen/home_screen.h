#pragma once
#include "core/grown_ups/rate_us.h"
#include "engine/event.h"
#include "engine/interface/toggle.h"

/// The home screen: fourteen islands side by side, of which the child sees one, and what grown-ups are asked when the app opens.
class HomeScreen : public RateUsManager {
public:
    MANAGER(HomeScreen, RateUsManager, welcomeCanvas, settingsPanel, settingsButton, languagePopUp, documentStatus, menus,
            menuCount, lastRandomNumberOfMenus, menuOffset, leftArrow, rightArrow, monsterSounds, music)
    OPERATIONS(HomeScreen, onMenuSwipeLeftButtonClick, onMenuSwipeRightButtonClick, showArrow, closeWelcomeCanvas,
               onLanguageYesButtonClick, enableDisableSettingsCanvas, parentalButtonClick)

    // ---- The row of islands

    Ref<Object> menus;  ///< holds the islands; it moves, not the camera
    int menuCount = 14;
    int lastRandomNumberOfMenus = 14;  ///< the app opens at one of those before it
    float menuOffset = 24.5f;          ///< from one island to the next
    Ref<Object> leftArrow, rightArrow;
    int selectedTextId = 0;              ///< the island whose title is shown
    static inline Event<int> onArrived;  ///< the row has come to rest at that island

    void onMenuSwipeLeftButtonClick() { moveBy(-1); }
    void onMenuSwipeRightButtonClick() { moveBy(1); }
    /// Only the arrows move the row. Who tries to push it sees them wave: `left` or `right`.
    void showArrow(const std::string& side);
    /// The app has just been opened: anywhere, the very first time at the first island.
    void autoSetMenuForEntryTime();
    /// The child comes back to the island that it left.
    void setMenuBackFromSubmenu();

    // ---- Doors

    void onPlayButtonClick(const std::string& submenuName);
    /// A reward game, whose packs may have to be fetched first.
    void loadRewardGame(const std::string& name);
    bool isLoadRewardSceneStarted = false;

    // ---- For grown-ups

    Ref<Object> welcomeCanvas, settingsPanel, settingsButton, languagePopUp;

    void closeWelcomeCanvas();
    void onLanguageYesButtonClick();
    /// The language that is ticked in the pop-up.
    int getActiveToggleValue() const { return std::max(0, languagePopUp->getBelow<ToggleGroup>()->ticked()); }
    void enableDisableSettingsCanvas(bool value);
    void parentalButtonClick();

    // ---- With an account, when the app opens

    Ref<Object> documentStatus;
    void checkTeacherDocumentStatus();
    void getAllData();

    AudioClip music;
    std::vector<AudioClip> monsterSounds;  ///< for things without a sound of their own

    void created() override;
    void started() override;

private:
    bool hasOpenDoor(int island) const;
    void moveBy(int islands);
    void placeRow();
    void updateArrows();
    void arrived();
    void showNear(int from, int to);
    Routine prepareNeighbours(int from);
    void greetGrownUps(int earlierStarts);
    void welcome();
    Routine loadReward(std::string name);
    void settingsClosed();
    int island() const;

    RoutineHandle preparing;
};

/// A button for each language, by its own name. They are copies of one.
class LanguageButtons : public Component {
public:
    COMPONENT(LanguageButtons, Component, languages, button)
    std::vector<std::string> languages;
    Ref<Toggle> button;
    void created() override;
};

/// Keeps the world locked while the first page for grown-ups is open.
class Welcome : public Component {
public:
    COMPONENT(Welcome, Component)
    OPERATIONS(Welcome, close)
    void close();
    void started() override;

private:
    Routine keepLocked();
};
