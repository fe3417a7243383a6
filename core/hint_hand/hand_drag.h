#pragma once
#include "engine/object.h"

/// The hand that shows what to do: it slides from a start to an end again and again while it is shown.
class HandDrag : public Component {
public:
    COMPONENT(HandDrag, Component, startPos, endPos, animationTime, animationDelay, isLocalmove)
    Vec2 startPos, endPos;
    float animationTime = 1.2f, animationDelay = 0.3f;
    bool isLocalmove = true;  ///< places count from the parent, not in the world

    void enabled() override;
    /// Shows how a thing is carried to its place: the hand takes a pale copy of its picture along.
    void showWay(Ref<Object> thing, Ref<Object> to);

private:
    void pass();
    Ref<Object> goal;  ///< followed, should it move
};

/// The hand that taps at a place again and again while it is shown.
class TappingHand : public Component {
public:
    COMPONENT(TappingHand, Component)
    void enabled() override { frame(); }
    void frame() override;
};
