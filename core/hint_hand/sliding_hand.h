#pragma once
#include "engine/object.h"

/// Where a hand points at a thing: at its place, or else, as with a figure that stands above its place, at the middle of what can
/// be touched of it.
Vec2 pointedAt(const Object& thing);

/// The hand that shows what to do: it slides from a start to an end again and again while it is shown.
class SlidingHand : public Component {
public:
    COMPONENT(SlidingHand, Component, startPlace, endPlace, animationTime, animationDelay, isLocalMove)
    Vec2 startPlace, endPlace;
    float animationTime = 1.2f, animationDelay = 0.3f;
    bool isLocalMove = true;  ///< places count from the parent, not in the world

    void enabled() override;
    /// Shows how a thing is carried to its place: the hand takes a pale copy of its picture along. With the thing itself as its
    /// goal it is only lifted.
    void showWay(Ref<Object> thing, Ref<Object> to);
    /// The way that it showed last.
    Ref<Object> thing, goal;

private:
    void pass();
    void catchUp();
    Vec2 goalNow() const;
    Vec2 spot;  ///< where the thing was when it was last shown
};

/// The hand that taps at a place again and again while it is shown; with `<Animator state="holding"/>` its finger stays.
class TappingHand : public Component {
public:
    COMPONENT(TappingHand, Component)
    bool isHolding() const;
    void enabled() override { frame(); }
    void frame() override;
};
