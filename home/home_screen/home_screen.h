#pragma once
#include "core/grown_ups/rate_us.h"
#include "engine/event.h"
#include "engine/interface/toggle.h"

/// The home screen: fourteen islands side by side, of which the child sees one, and what grown-ups are asked when the app opens.
class HomeScreen : public RateUsManager {
public:
    MANAGER(HomeScreen, RateUsManager, welcomePage, settingsPanel, settingsButton, languagePage, documentStatus, menus,
            menuOffset, leftArrow, rightArrow, music)
    OPERATIONS(HomeScreen, goLeft, goRight, showArrow, chooseLanguage, languageChosen, askGrownUp)

    // ---- The row of islands

    Ref<Object> menus;         ///< holds the islands; it moves, not the camera
    float menuOffset = 24.5f;  ///< from one island to the next
    Ref<Object> leftArrow, rightArrow;
    static inline Event<> onArrived;  ///< the row has come to rest

    int islandCount() const { return static_cast<int>(menus->children().size()); }
    void goLeft() { moveBy(-1); }
    void goRight() { moveBy(1); }
    /// Only the arrows move the row. Who tries to push it sees them wave: `left` or `right`.
    void showArrow(const std::string& side);
    /// The island that was chosen last, without a move.
    void showIsland();

    // ---- Doors

    void enter(const std::string& submenuName);
    /// A reward game, whose packs may have to be fetched first.
    void loadRewardGame(const std::string& name);

    // ---- For grown-ups

    Ref<Object> welcomePage, settingsPanel, settingsButton, languagePage;
    Ref<Object> documentStatus;  ///< what became of a teacher's papers

    /// After the welcome.
    void chooseLanguage();
    /// Now the grown-up can fill in the profile.
    void languageChosen();
    /// Opens the settings after the right answer.
    void askGrownUp();
    void openSettings();

    AudioClip music;

    void created() override;
    void started() override;

private:
    void chooseFirstIsland();
    bool hasOpenDoor(int island) const;
    void moveBy(int islands);
    Routine moveTo(int next);
    void updateArrows();
    void arrived();
    void showNear(int from, int to);
    Routine prepareNeighbours();
    Ref<Object> title() const;
    Routine loadReward(std::string name);
    void welcome();
    void askForStars();
    void checkTeacherDocumentStatus();
    static int island();

    int titled = 0;  ///< the island whose title is shown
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
