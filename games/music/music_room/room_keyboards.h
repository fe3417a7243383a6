#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "games/music/key_labels.h"
#include "games/music/voice_buttons.h"

namespace music_room {

/// A voice that the keys can borrow: its notes, in their order.
struct Voice {
    std::vector<AudioClip> notes;
    RECORD(Voice, notes)
};

/// A keyboard of the music room. Its instrument is somebody: it sings along.
class RoomKeyboard : public MultiTouchKeyboard {
public:
    COMPONENT(RoomKeyboard, MultiTouchKeyboard, voices, face)
    std::vector<Voice> voices;
    int soundId = 0;  ///< the voice that is heard
    Ref<Animator> face;

protected:
    void PlayPiano(Key key) override;
    /// A key shows its first child while it is held.
    void rest(Key key) override;
};

class MusicPiano : public RoomKeyboard {
public:
    COMPONENT(MusicPiano, RoomKeyboard)

protected:
    void PlayPiano(Key key) override;
};

/// Now and then a tone lets something fall from the sky.
class Xylophone : public RoomKeyboard {
public:
    COMPONENT(Xylophone, RoomKeyboard)

protected:
    void PlayPiano(Key key) override;
};

/// Its keys sink, and leaves fly up from them.
class Fluit : public RoomKeyboard {
public:
    COMPONENT(Fluit, RoomKeyboard, breath)
    Ref<Object> breath;

protected:
    void PlayPiano(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }
};

/// The music of a room with keys, and their names.
class MusicPianoControler : public Component {
public:
    COMPONENT(MusicPianoControler, Component, bgSound, labels)
    AudioClip bgSound;
    Ref<KeyLabels> labels;  ///< none where keys have no names
    void started() override;
};

/// Buttons with the voices of a keyboard.
class PianoButtonOnClick : public VoiceButtons {
public:
    COMPONENT(PianoButtonOnClick, VoiceButtons, pianoScript)
    Ref<RoomKeyboard> pianoScript;
    void started() override;

protected:
    void press(int index) override;
};
class XyloButtonOnClick : public PianoButtonOnClick {
public:
    COMPONENT(XyloButtonOnClick, PianoButtonOnClick)
};
class FluitButton : public PianoButtonOnClick {
public:
    COMPONENT(FluitButton, PianoButtonOnClick)
};

}  // namespace music_room
