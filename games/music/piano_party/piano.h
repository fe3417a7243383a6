#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/audio.h"

namespace piano_party {

/// The row of surfboards in front of the band. Each key has two voices, a piano and a flute, and a surfer, who leaps out of the
/// sea with its note and stays. Once all of them are there, the tide comes in.
class Piano : public MultiTouchKeyboard {
public:
    COMPONENT(Piano, MultiTouchKeyboard, sparkPrefab, tide, tideComes)
    Ref<Object> sparkPrefab, tide;
    AudioClip tideComes;

protected:
    void playKey(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }
};

}  // namespace piano_party
