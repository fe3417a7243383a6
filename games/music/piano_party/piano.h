#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "games/music/scale.h"

namespace piano_party {

/// The row of surfboards in front of the band, which sound like a piano or a flute.
class Piano : public MultiTouchKeyboard {
public:
    COMPONENT(Piano, MultiTouchKeyboard, sparkle, voices)
    Ref<Object> sparkle;
    std::vector<Scale> voices;

protected:
    void playKey(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }
};

}  // namespace piano_party
