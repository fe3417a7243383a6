#pragma once
#include "core/hint_hand/helping_hand.h"

/// Beside a `HelpingHand`, which waits until the child stands still. Who plays on and on without getting any further is shown
/// the next move in the middle of that. For games that await one move after the other, and not where the child plays freely or in
/// its own order. A `MiniGameManager` with an end has it by itself.
class UnaskedHelp : public Component {
public:
    COMPONENT(UnaskedHelp, Component, patience)
    float patience = 15;  ///< seconds

    void created() override;
    void frame() override;
    /// The child has done something right.
    void getOn();

private:
    bool isNews(const HelpingHand::Move& move);
    bool isAtWorkWith(const Object& thing) const;
    HelpingHand::Move awaited;
    Vec2 goal;
    float inVain = 0, held = 0;  ///< seconds
    bool isPointing = false;
};
