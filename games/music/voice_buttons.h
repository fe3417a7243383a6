#pragma once
#include "games/music/pressed_colliders.h"

/// Instruments and animals that lend their voices to the keys. The one that is heard is marked.
class VoiceButtons : public PressedColliders {
public:
    COMPONENT(VoiceButtons, PressedColliders, mark)
    int chosen = 0;
    Ref<Object> mark;  ///< marks the one that is heard, at its `Mark`

    void select(int index);

protected:
    /// Lets it be heard, and chooses it.
    void press(int index) override;
};
