#pragma once
#include "core/drag/drag.h"

class HandDrag;

/// A food that rides past. The child takes it off once: somebody gets it, or it tumbles out of the view.
class PassingFood : public Drag {
public:
    COMPONENT(PassingFood, Drag)
    void pressed() override;
    void released() override;
    /// The hand carries it there once; then it is free for the next food that comes.
    void showWay(Ref<HandDrag> hand, Ref<Object> to);

protected:
    void rideTo(float x, float time);
    /// True if somebody below it took it.
    virtual bool offer() = 0;
    /// Nobody wants it: it hops so high and falls.
    virtual void tumbleAway() = 0;
    void tumbleAway(float hop, float time);
};
