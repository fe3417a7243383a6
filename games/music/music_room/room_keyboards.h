#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "games/music/scale.h"
#include "games/music/voice_buttons.h"

namespace music_room {

/// A keyboard of the music room. Its instrument is somebody: it sings along.
class RoomKeyboard : public MultiTouchKeyboard {
public:
    COMPONENT(RoomKeyboard, MultiTouchKeyboard, voices, face)
    std::vector<Scale> voices;  ///< that the keys can borrow
    int voice = 0;              ///< the one that is heard
    Ref<Animator> face;

protected:
    void playKey(Key key) override;
    /// A key shows its first child while it is held.
    void rest(Key key) override;
};

class MusicPiano : public RoomKeyboard {
public:
    COMPONENT(MusicPiano, RoomKeyboard)

protected:
    void playKey(Key key) override;
};

/// Now and then a tone lets something fall from the sky.
class Xylophone : public RoomKeyboard {
public:
    COMPONENT(Xylophone, RoomKeyboard)

protected:
    void playKey(Key key) override;
};

/// Its keys sink, and leaves fly up from them.
class Flute : public RoomKeyboard {
public:
    COMPONENT(Flute, RoomKeyboard, breath)
    Ref<Object> breath;

protected:
    void playKey(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }
    bool losesStrays() const override { return true; }
};

/// In rooms without it, it is quiet.
class RoomMusic : public Component {
public:
    COMPONENT(RoomMusic, Component, music)
    AudioClip music;
    void started() override;
};

/// Buttons with the voices of a keyboard.
class KeyboardVoices : public VoiceButtons {
public:
    COMPONENT(KeyboardVoices, VoiceButtons, keyboard)
    Ref<RoomKeyboard> keyboard;
    void started() override;

protected:
    void press(int index) override;
};

}  // namespace music_room
