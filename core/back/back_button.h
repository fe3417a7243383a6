#pragma once
#include "engine/event.h"
#include "engine/visual.h"

/// The way out of a scene. A small child must not leave by accident: the first tap only makes the button pulse and light up,
/// and a second one within three seconds leaves.
class BackButton : public Component {
public:
    COMPONENT(BackButton, Component, destination)
    OPERATIONS(BackButton, tapOnButton)
    Action destination;  ///< leads somewhere else than usual

    /// What its button calls.
    void tapOnButton();
    void started() override { rest(); }
    /// One that is put away has forgotten its first tap when it comes back.
    void disabled() override;

protected:
    virtual void goToScene() = 0;
    virtual Event<>& whenLeft() = 0;
    /// Whether advertisements may come on this way.
    virtual bool hasAds() const { return true; }
    static void goTo(const std::string& scene);

private:
    void leave();
    void rest();
    Routine waitForSecondTap();
    Ref<Visual> image() const;

    bool isArmed = false;
    RoutineHandle waiting;
};

/// Where a game was opened: the menu of all categories, or one of the menus of a single one.
std::string menuOfGame();

/// Leads from a game to the menu it was opened in.
class DoubleTapToBack : public BackButton {
public:
    COMPONENT(DoubleTapToBack, BackButton)
    static inline Event<> onButtonClick;  ///< the scene is being left

protected:
    void goToScene() override;
    Event<>& whenLeft() override { return onButtonClick; }
};

/// Leads from there to the home screen.
class MenuBackButton : public BackButton {
public:
    COMPONENT(MenuBackButton, BackButton)
    static inline Event<> onButtonClick;

protected:
    void goToScene() override;
    Event<>& whenLeft() override { return onButtonClick; }
};
