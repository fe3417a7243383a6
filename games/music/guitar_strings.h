#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"
#include "games/music/pressed_colliders.h"

/// The strings of a guitar. Low ones swing wide, high ones shiver.
class MusicRoomGuiter : public MultiTouchKeyboard {
public:
    COMPONENT(MusicRoomGuiter, MultiTouchKeyboard, sparkPrefab, stringAnimationSprites)
    Ref<Object> sparkPrefab;
    std::vector<Picture> stringAnimationSprites;  ///< one after another, the last one at rest

protected:
    void PlayPiano(Key key) override;
    void rest(Key) override {}  // a string comes to rest by itself
    bool isLocked() const override;

private:
    Routine swing(Key key, float interval);
    std::map<Collider*, RoutineHandle> swinging;
};

/// The buttons of the guitar: rhymes, of which one plays at a time, and single notes.
class GuiterButtonOnClick : public PressedColliders {
public:
    COMPONENT(GuiterButtonOnClick, PressedColliders, guitarAnimator, audioSource, audioClips, bgMusic)
    Ref<Animator> guitarAnimator;
    std::vector<Ref<AudioSource>> audioSource;  ///< 0 for rhymes, 1 for notes
    std::vector<AudioClip> audioClips;          ///< of the buttons, in their order
    AudioClip bgMusic;                          ///< silent during a rhyme
    int currentButtonId = -1;                   ///< the rhyme that plays

    void started() override;
    void disabled() override;
    void OnRhymesButtonClick(int i);

protected:
    void press(int index) override { OnRhymesButtonClick(index); }

private:
    static bool isScaleButton(const Object& button) { return button.name.starts_with("guitar_scale_button"); }
    Routine playRhyme(int i);
    void endRhyme();
    void AnimateKey(Ref<Object> button);
    RoutineHandle playing;
};
