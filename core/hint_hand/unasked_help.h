#pragma once
#include "core/hint_hand/helping_hand.h"

/// Beside a `HelpingHand`, which waits until the child stands still. Who carries things or looks for what to hold, on and on
/// without getting any further, is shown the next move in the middle of that.
class UnaskedHelp : public Component {
public:
    COMPONENT(UnaskedHelp, Component, patience)
    float patience = 15;  ///< seconds

    void created() override;
    void frame() override;

private:
    bool isNews(const HelpingHand::Move& move);
    bool isAwaited(const HelpingHand::Move& move) const;
    bool isAtWorkWith(const Object& thing) const;
    void point(const HelpingHand::Move& move);
    void getOn();
    HelpingHand::Move awaited;
    Vec2 goal;
    float inVain = 0, held = 0;  ///< seconds
    bool isPointing = false;
};
