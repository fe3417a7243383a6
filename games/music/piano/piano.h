#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"
#include "games/music/scale.h"

namespace piano {

/// Stands behind the keys and sings them.
class Singer : public Component {
public:
    COMPONENT(Singer, Component, voice, head, piano, marks)
    Scale voice;
    Picture head;  ///< on the button that calls it
    Picture piano;
    std::vector<Picture> marks;  ///< on the keys
    bool hasSung = false;
};

/// Animals that sing what the child plays, one at a time. A button brings the next one, another lends it an instrument.
class PianoGame : public MiniGameManager {
public:
    MANAGER(PianoGame, MiniGameManager, singers, keys, piano, instrument, nextHead, voiceSign, voicePictures, listeners)
    OPERATIONS(PianoGame, callNext, changeVoice)
    std::vector<Ref<Singer>> singers;
    std::vector<Ref<AudioSource>> keys;
    Ref<Sprite> piano;
    Scale instrument;                      ///< that all can borrow
    Ref<Sprite> nextHead;                  ///< shows who comes next
    Ref<Sprite> voiceSign;                 ///< shows what the keys would change to:
    std::vector<Picture> voicePictures;    ///< the instrument, or the voice
    std::vector<Ref<Animator>> listeners;  ///< dance along
    int current = 0;                       ///< who sings

    void started() override;
    void callNext();
    void changeVoice() { borrowInstrument(!isBorrowing); }
    /// The animal looks down at the key, and dances until the child has stopped for a moment.
    void perform(Vec2 key);
    Ref<Singer> singer() const { return singers.at(current); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void enter(int index);
    void borrowInstrument(bool borrows);
    void lookAt(Vec2 key);
    Routine dance();
    void rest();
    bool isSinging() const;

    bool isBorrowing = false;
    RoutineHandle dancing;
};

}  // namespace piano
