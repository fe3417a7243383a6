#pragma once
#include "games/music/voice_buttons.h"

namespace piano_songs {

/// The eight keys.
class PianoSong : public PressedColliders {
public:
    COMPONENT(PianoSong, PressedColliders)

protected:
    void press(int index) override;
};

/// The instruments that lend the keys their voices.
class PianoSongButtonOnClick : public VoiceButtons {
public:
    COMPONENT(PianoSongButtonOnClick, VoiceButtons)

protected:
    void press(int index) override;
};

/// Animals that listen to the piano, and call when they are touched, whatever is locked.
class AnimalSongClick : public PressedColliders {
public:
    COMPONENT(AnimalSongClick, PressedColliders)

protected:
    void press(int index) override;
};

}  // namespace piano_songs
