#pragma once
#include "core/hint_hand/sliding_hand.h"

/// Asks for a tap: as long as its object can be touched it gives a hop now and then, and soon a hand points at it.
class TapInvitation : public Component {
public:
    COMPONENT(TapInvitation, Component, hand, patience)
    Ref<SlidingHand> hand;  ///< without one it only hops
    float patience = 3;     ///< seconds until the hand comes

    /// The child knows how: all invitations of the scene are over.
    static void endAll();

    void frame() override;
    void disabled() override { end(); }

private:
    int pointsAfter() const { return static_cast<int>(patience * 60); }
    void end();
    void hop();
    /// At where it is now.
    void point();
    int waited = 0;  ///< frames
    Vec2 spot;       ///< that the hand points at
};
