#pragma once
#include "core/keyboard/multi_touch_keyboard.h"

namespace piano_party {

/// The row of surfboards in front of the band. Each key has two voices, a piano and a flute.
class Piano : public MultiTouchKeyboard {
public:
    COMPONENT(Piano, MultiTouchKeyboard, sparkle)
    Ref<Object> sparkle;

protected:
    void playKey(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }
};

}  // namespace piano_party
