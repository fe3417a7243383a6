#pragma once
#include "engine/object.h"

/// Whether the finger whose touch is being handled is still on the object, or has only slipped off it, and nothing of the
/// interface has come before it.
bool isUnderFinger(const Object& object);

/// Answers taps: the finger comes down on it and lifts there again. What the interface covers keeps still.
class Tappable : public Component {
public:
    COMPONENT(Tappable, Component)
    void released() override;

protected:
    virtual void tapped() = 0;
};
