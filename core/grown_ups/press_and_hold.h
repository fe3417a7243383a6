#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// Lets a button act only when it is held for two seconds, and counts them down. Grown-ups can switch the waiting off.
class PressAndHold : public Component {
public:
    COMPONENT(PressAndHold, Component, onHeld, isExit)
    OPERATIONS(PressAndHold, goHome)
    Action onHeld;
    bool isExit = false;  ///< the countdown says "exit" instead of "open"

    void goHome();
    void pressed() override;
    void dragged() override;
    void released() override;
    void disabled() override;

private:
    Routine hold();
    Routine hideCountdown();
    void say(const std::string& key) const;

    RoutineHandle holding;
    static inline RoutineHandle hiding;  ///< of the button that was pressed last
};
