#pragma once
#include "core/hint_hand/helping_hand.h"

/// Until a finger has found something to play with on this object or below it, a hand shows the way: it taps on `from`, or
/// strokes from there over to `to`.
class FirstTouch : public Component {
public:
    COMPONENT(FirstTouch, Component, help, from, to)
    Ref<HelpingHand> help;
    Ref<Object> from, to;

    void started() override;
    void frame() override;
};
