#pragma once
#include "engine/object.h"

/// Whether the finger whose touch is being handled is still on the object.
bool isUnderFinger(const Object& object);

/// Whether it lies in the world and the finger is on something of the interface before it.
bool isBehindInterface(const Object& object);

/// Answers taps: the finger comes down on it and lifts there again. What the interface covers keeps still.
class Tappable : public Component {
public:
    COMPONENT(Tappable, Component)
    void released() override;

protected:
    virtual void tapped() = 0;
};
