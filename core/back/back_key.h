#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// A panel that the back key closes.
class PopUp : public Component {
public:
    COMPONENT(PopUp, Component, closing)
    OPERATIONS(PopUp, Open, Close)
    Action closing;  ///< what the key calls, where hiding it is not enough
    /// With the sound of the button that calls it.
    void Open();
    void Close();
    void enabled() override;
    void disabled() override;
};

/// On a pop-up that keeps the world locked: it answers again when that goes away, whoever closes it.
class UnlocksWorld : public Component {
public:
    COMPONENT(UnlocksWorld, Component)
    void disabled() override;
};

/// Lets its button close the pop-up that it belongs to.
class PopUpCloser : public Component {
public:
    COMPONENT(PopUpCloser, Component)
    void created() override;
};

/// What the device's back key does in a scene: it closes the pop-up that was opened last. With none open, each kind of scene
/// has its own answer.
class BaseSystemBackButtonHandeler : public Component {
public:
    COMPONENT(BaseSystemBackButtonHandeler, Component)
    std::vector<Ref<Object>> activePopUps;  ///< in the order in which they were opened
    static inline Event<Ref<Object>> addPopUpEvent, removePopUpEvent;

    void AddPopUp(Ref<Object> popup);
    void RemovePopUp(Ref<Object> popup);
    void enabled() override;
    void disabled() override;

protected:
    virtual void DoWorkAsNeeded() {}
    /// False if none is open.
    bool closeLastPopUp();
};

/// In a game: where the back button leads.
class GamePlaySystemBackButtonHandeler : public BaseSystemBackButtonHandeler {
public:
    COMPONENT(GamePlaySystemBackButtonHandeler, BaseSystemBackButtonHandeler, previousSceneName)
    std::string previousSceneName;  ///< by default the menu that the game was opened in

protected:
    void DoWorkAsNeeded() override;
};

/// On the home screen: asks whether to quit.
class HomeScreenSystemBackButtonHandeler : public BaseSystemBackButtonHandeler {
public:
    COMPONENT(HomeScreenSystemBackButtonHandeler, BaseSystemBackButtonHandeler, quitGamePop)
    Ref<Object> quitGamePop;

protected:
    void DoWorkAsNeeded() override;
};
