#pragma once
#include "core/hint_hand/bare_spot.h"
#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/standstill.h"

/// The child pulls it along with its finger, anywhere in the view: a train, for example. It rolls on a little when it is let go,
/// and by itself if nobody pulls. `co_await pulled->go(-24)` ends when it is so far to the left.
class Pulled : public Component {
public:
    COMPONENT(Pulled, Component, eager, fastest, patience)
    float eager = 1.8f;     ///< how much farther it goes than the finger
    float fastest = 26;     ///< in a second
    float patience = 2.5f;  ///< seconds until it goes by itself

    Routine go(float way);
    bool isGoing() const { return left != 0; }
    /// For the helping hand: this thing, and where to pull it.
    HelpingHand::Move nextMove(Ref<Object> grip);
    /// How far it still has to go; less than 0 to the left.
    float wayLeft() const { return left; }

private:
    float left = 0;
    Standstill standstill;
    BareSpot there;
};
