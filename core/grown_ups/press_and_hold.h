#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// Lets a button act only when it is held for two seconds, and counts them down. Grown-ups can switch the waiting off.
class PressAndHold : public Component {
public:
    COMPONENT(PressAndHold, Component, onHeld, verb)
    OPERATIONS(PressAndHold, goHome)
    Action onHeld;
    std::string verb = "Open";  ///< what the countdown says it is held for

    void goHome();
    void pressed() override;
    void dragged() override;
    void released() override;
    bool isToBeHeld() const override { return true; }
    void disabled() override;

private:
    Routine hold();
    void say(const std::string& key, float seconds) const;

    RoutineHandle holding;
};
