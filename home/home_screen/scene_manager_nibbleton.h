#pragma once
#include "core/localization/localization_manager.h"
#include "core/pet/baby.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/interface/toggle.h"
#include "home/home_screen/props.h"

/// The home screen: fourteen islands side by side, of which the child sees one, and what grown-ups are asked when the app opens.
class SceneManagerNibbleton : public Manager {
public:
    MANAGER(SceneManagerNibbleton, Manager, welcomeCanvas, settingsCanvas, settingsButton, rateUs, languagePopUp, toggleGroup, Menus,
            TotalNumberOfMenus, LastRandomNumberOfMenus, menuOffset, leftArrow, rightArrow, islandText, spookyHomeAnimator,
            draculaCoffinAnimator, mommyCoffinAnimator, commonObjTapHome, monsterSounds, pet, bgSound, please)
    OPERATIONS(SceneManagerNibbleton, OnMenuSwipeLeftButtonClick, OnMenuSwipeRightButtonClick, CloseWelcomeCanvas,
               OnLanguageYesButtonClick, EnableDisableSettingsCanvas, ParentalBtnClick, YoutubeBtnClick, MoreAppsButtonClick,
               RateButtonClick, RateUsNeverButtonClick, HideRateUsCanvas)

    // ---- The row of islands

    Ref<Object> Menus;  ///< holds the islands; it moves, not the camera
    int TotalNumberOfMenus = 14;
    int LastRandomNumberOfMenus = 14;  ///< the app opens at one of those before it
    float menuOffset = 24.5f;          ///< from one island to the next
    Ref<Object> leftArrow, rightArrow;
    std::vector<Ref<Object>> islandText;  ///< the title of each island; only that of the current one is shown
    int selectedtextId = 0;

    void OnMenuSwipeLeftButtonClick() { moveBy(-1); }
    void OnMenuSwipeRightButtonClick() { moveBy(1); }
    /// The app has just been opened: anywhere, the very first time at the first island.
    void AutoSetMenuForEntryTime();
    /// The child comes back to the island that it left.
    void SetMenuBackFromSubmenu();

    // ---- The spooky island plays a scene when the child comes to it

    Ref<Animator> spookyHomeAnimator, draculaCoffinAnimator, mommyCoffinAnimator;
    Ref<CommonObjTapHome> commonObjTapHome;
    std::vector<AudioClip> monsterSounds;  ///< for things without a sound of their own

    // ---- Doors

    void OnPlayButtonClick(const std::string& submenuName);
    void OpenCategory(int submenuID);
    /// A reward game, whose packs may have to be fetched first.
    void LoadRewardGame(const std::string& name);
    bool isLoadRewardSceneStarted = false;

    // ---- For grown-ups

    Ref<Object> welcomeCanvas, settingsCanvas, settingsButton, rateUs, languagePopUp;
    Ref<ToggleGroup> toggleGroup;  ///< a toggle for each language

    void CloseWelcomeCanvas();
    void OnLanguageYesButtonClick();
    int GetActiveToggleValue() const { return std::max(0, toggleGroup->ticked()); }
    void EnableDisableSettingsCanvas(bool value);
    void ParentalBtnClick();
    void YoutubeBtnClick();
    void MoreAppsButtonClick();
    void ShowRateUsCanvas();
    void HideRateUsCanvas();
    void RateButtonClick();
    void RateUsNeverButtonClick();

    Ref<Baby> pet;  ///< on the pets' island: the one that was chosen, in its clothes
    AudioClip bgSound, please;

    void created() override;
    void started() override;

private:
    void moveBy(int islands);
    void placeRow();
    void updateArrows();
    void arrived();
    void showNear(int from, int to);
    void playSpookyScene();
    void resetSpookyScene();
    void greetGrownUps(int earlierStarts);
    void welcome();
    Routine lockBehindRateUs();
    Routine rate();
    Routine loadReward(std::string name);
    void settingsClosed();
    void SetUpPetCareCharacter();
    int island() const;
};

/// Keeps the world locked while the first page for grown-ups is open.
class Welcome : public Component {
public:
    COMPONENT(Welcome, Component)
    OPERATIONS(Welcome, Close)
    void Close();
    void started() override;

private:
    Routine keepLocked();
};

/// The world answers again when its pop-up goes away, whoever closes it.
class UnlocksWorld : public Component {
public:
    COMPONENT(UnlocksWorld, Component)
    void disabled() override;
};
