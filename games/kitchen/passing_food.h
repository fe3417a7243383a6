#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"

/// A food that rides past. The child takes it off once: somebody gets it, or it tumbles out of the view. Only tapped, it hops
/// and rides on.
class PassingFood : public Drag {
public:
    COMPONENT(PassingFood, Drag)
    void pressed() override;
    void released() override;

protected:
    void rideTo(float x, float time);
    /// True if somebody below it took it.
    virtual bool offer() = 0;
    /// Nobody wants it: it hops so high and falls.
    virtual void tumbleAway() = 0;
    void tumbleAway(float hop, float time);

private:
    void hopOn();
    Tween ride;
    float end = 0, pace = 0;  ///< of its ride
    Vec2 taken;               ///< where it was
    double takenAt = 0;       ///< and when
};

/// A game of food that rides past. Its hand shows the way of wanted food until the first right move, and again to a child that
/// stands still or has fed nobody for a while, but never while a finger is at work.
class PassingFoodGame : public MiniGameManager {
public:
    COMPONENT(PassingFoodGame, MiniGameManager)
    void frame() override;
    /// Somebody was fed.
    void getOn() { withoutRight = 0; }

protected:
    /// Food within reach, and who wants it.
    virtual HelpingHand::Move wantedFood() const = 0;
    HelpingHand::Move nextMove() override { return {}; }

private:
    Standstill standstill;
    Call endOfHint;
    float withoutRight = 0;  ///< seconds
};
