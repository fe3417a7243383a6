#pragma once
#include "core/keyboard/multi_touch_keyboard.h"

namespace piano {

/// What the keys sound like is for the scene to say.
class Keyboard : public MultiTouchKeyboard {
public:
    COMPONENT(Keyboard, MultiTouchKeyboard, sparkle, colours)
    Ref<Object> sparkle;
    std::vector<Colour> colours;  ///< a pressed key takes one of them

protected:
    void playKey(Key key) override;
};

}  // namespace piano
