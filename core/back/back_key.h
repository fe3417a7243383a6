#pragma once
#include <optional>

#include "core/game_manager/input_lock.h"
#include "engine/event.h"
#include "engine/object.h"

/// A panel that the back key closes.
class PopUp : public Component {
public:
    COMPONENT(PopUp, Component, closing)
    OPERATIONS(PopUp, open, close)
    Action closing;                                 ///< what the key calls, where hiding it is not enough
    static inline std::vector<Ref<PopUp>> allOpen;  ///< in the order in which they were opened
    /// With the sound of the button that calls it.
    void open();
    void close();
    /// For a `closing` that has only asked a question: the key can close it another time.
    void stay();
    void enabled() override;
    void disabled() override;
};

/// On a page over a scene: nothing in the world answers as long as it is shown, whoever closes it.
class LocksWorld : public Component {
public:
    COMPONENT(LocksWorld, Component)
    void enabled() override;
    void disabled() override { lock.reset(); }

private:
    std::optional<InputLock::Hold> lock;
};

/// Lets its button close the pop-up that it belongs to.
class PopUpCloser : public Component {
public:
    COMPONENT(PopUpCloser, Component)
    void created() override;
};

/// What the device's back key does in a scene: it closes the pop-up that was opened last. With none open, each kind of scene
/// has its own answer.
class BackKey : public Component {
public:
    COMPONENT(BackKey, Component)
    void enabled() override;
    void disabled() override;

protected:
    virtual void goBack() {}
    /// False if none is open. A hasty second press was still meant for the one that has just closed.
    static bool closeLastPopUp();
};

/// In a game: where the back button leads.
class GameBackKey : public BackKey {
public:
    COMPONENT(GameBackKey, BackKey, previousSceneName, leaving)
    std::string previousSceneName;  ///< by default the menu that the game was opened in
    Action leaving;                 ///< what the key calls instead, where something is to be asked first

protected:
    void goBack() override;
};

/// On the home screen: asks whether to quit.
class HomeBackKey : public BackKey {
public:
    COMPONENT(HomeBackKey, BackKey, quitGamePop)
    Ref<Object> quitGamePop;

protected:
    void goBack() override;
};
