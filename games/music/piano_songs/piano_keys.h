#pragma once
#include "games/music/pressed_colliders.h"

namespace piano_songs {

/// The eight keys.
class PianoKeys : public PressedColliders {
public:
    COMPONENT(PianoKeys, PressedColliders)

protected:
    void press(int index) override;
};

/// Animals that listen to the piano, and call when they are touched, whatever is locked.
class ListeningAnimals : public PressedColliders {
public:
    COMPONENT(ListeningAnimals, PressedColliders)

protected:
    void press(int index) override;
};

}  // namespace piano_songs
