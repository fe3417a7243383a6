#pragma once
#include "engine/object.h"

/// Answers taps: the finger comes down on it and lifts there again.
class Tappable : public Component {
public:
    COMPONENT(Tappable, Component)
    void released() override;

protected:
    virtual void tapped() = 0;
    bool isUnderFinger() const;
};
