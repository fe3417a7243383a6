#pragma once
#include "engine/object.h"

/// Whether the finger whose touch is being handled is still on the object.
bool isUnderFinger(const Object& object);

/// Answers taps: the finger comes down on it and lifts there again.
class Tappable : public Component {
public:
    COMPONENT(Tappable, Component)
    void released() override;

protected:
    virtual void tapped() = 0;
};
