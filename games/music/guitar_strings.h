#pragma once
#include "core/keyboard/strings.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "games/music/campfire.h"
#include "games/music/pressed_colliders.h"

/// Low strings swing wide, high ones shiver.
class GuitarStrings : public Strings {
public:
    COMPONENT(GuitarStrings, Strings, sparkTemplate)
    Ref<Object> sparkTemplate;
    /// The string of that note of the scale swings by itself.
    void strum(int degree);

protected:
    void playKey(Key key) override;

private:
    void swingString(int index);
};

/// The buttons of the guitar: rhymes, of which one plays at a time, and single notes. During a rhyme the button of each of its
/// notes hops, so that a child can play along. The lantern of the song shines, and its picture hops from note to note.
class GuitarButtons : public PressedColliders {
public:
    COMPONENT(GuitarButtons, PressedColliders, guitar, rhymeSource, toneSource, sounds, melodies, music, strings, note)
    Ref<Animator> guitar;
    Ref<AudioSource> rhymeSource, toneSource;
    std::vector<AudioClip> sounds;      ///< of the buttons, in their order
    std::vector<std::string> melodies;  ///< of the rhymes, as in their scores: "c3 d2 c'"
    AudioClip music;                    ///< silent during a rhyme
    Ref<GuitarStrings> strings;
    Ref<Object> note;  ///< rises from what sounds
    int playingRhyme = -1;

    void started() override;
    void disabled() override;

protected:
    void press(int index) override;

private:
    Routine playRhyme(int i);
    void endRhyme();
    Routine playMelody(int rhyme);
    void pulse(Ref<Object> button);
    void shine(bool isShining);
    void showNote(int button);
    RoutineHandle playing, melody;
    Ref<Object> hopper;      ///< from the lantern of the song that is sung
    Ref<Campfire> campfire;  ///< where the guitar lies
};
