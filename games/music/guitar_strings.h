#pragma once
#include "core/keyboard/strings.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "games/music/pressed_colliders.h"

/// Low strings swing wide, high ones shiver.
class GuitarStrings : public Strings {
public:
    COMPONENT(GuitarStrings, Strings, sparkPrefab)
    Ref<Object> sparkPrefab;

protected:
    void playKey(Key key) override;
};

/// The buttons of the guitar: rhymes, of which one plays at a time, and single notes.
class GuitarButtons : public PressedColliders {
public:
    COMPONENT(GuitarButtons, PressedColliders, guitarAnimator, audioSource, audioClips, bgMusic)
    Ref<Animator> guitarAnimator;
    std::vector<Ref<AudioSource>> audioSource;  ///< 0 for rhymes, 1 for notes
    std::vector<AudioClip> audioClips;          ///< of the buttons, in their order
    AudioClip bgMusic;                          ///< silent during a rhyme
    int currentButtonId = -1;                   ///< the rhyme that plays

    void started() override;
    void disabled() override;
    void onRhymesButtonClick(int i);

protected:
    void press(int index) override { onRhymesButtonClick(index); }

private:
    static bool isScaleButton(const Object& button) { return button.name.starts_with("guitar_scale_button"); }
    Routine playRhyme(int i);
    void endRhyme();
    void animateKey(Ref<Object> button);
    RoutineHandle playing;
};
