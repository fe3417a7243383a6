#pragma once
#include "engine/object.h"
#include "engine/routine.h"

/// The computer's attention: by turns its collider feels what comes by, and dozes.
class ComputerSense : public Component {
public:
    COMPONENT(ComputerSense, Component, pause)
    float pause = 2;  ///< seconds of each

    void started() override { run(watchAndDoze()); }

protected:
    virtual void beAwake(bool isAwake);

private:
    Routine watchAndDoze();
};
