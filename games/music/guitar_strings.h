#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/keyboard/strings.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "games/music/campfire.h"
#include "games/music/pressed_colliders.h"

/// Low strings swing wide, high ones shiver.
class GuitarStrings : public Strings {
public:
    COMPONENT(GuitarStrings, Strings, sparkPrefab)
    Ref<Object> sparkPrefab;
    /// The string of that note of the scale swings by itself.
    void strum(int degree);

protected:
    void playKey(Key key) override;

private:
    void swingString(int index);
};

/// The buttons of the guitar: rhymes, of which one plays at a time, and single notes. During a rhyme the next note of its melody
/// lights up and waits for the child. For the first notes that are played so, guests come in place of the other rhymes.
class GuitarButtons : public PressedColliders {
public:
    COMPONENT(GuitarButtons, PressedColliders, guitarAnimator, audioSource, audioClips, melodies, bgMusic, strings, note, pearls,
              light, guests, corner, party, help, above, below)
    Ref<Animator> guitarAnimator;
    std::vector<Ref<AudioSource>> audioSource;  ///< 0 for rhymes, 1 for notes
    std::vector<AudioClip> audioClips;          ///< of the buttons, in their order
    std::vector<std::string> melodies;          ///< of the rhymes, as in their scores: "c3 d2 c'"
    AudioClip bgMusic;                          ///< silent during a rhyme
    Ref<GuitarStrings> strings;
    Ref<Object> note;                 ///< rises from what sounds
    Ref<Object> pearls;               ///< the buttons of single notes, which come up with the first rhyme
    Ref<Object> light;                ///< around the next one to play
    std::vector<Ref<Object>> guests;  ///< for each rhyme those who come to it
    Ref<Object> corner;               ///< out of the way of the guests, for the button of the rhyme that plays
    Ref<Object> party;                ///< dances at the festival
    Ref<HelpingHand> help;            ///< shows at the festival how to strum,
    Ref<Object> above, below;         ///< from here to there
    int currentButtonId = -1;         ///< the rhyme that plays
    int nextNote = -1;                ///< the button that is lit

    void started() override;
    void disabled() override;
    void onRhymesButtonClick(int i);

protected:
    void press(int index) override { onRhymesButtonClick(index); }

private:
    static bool isScaleButton(const Object& button) { return button.name.starts_with("guitar_scale_button"); }
    Routine playRhyme(int i);
    void endRhyme();
    /// While one plays, the others keep out of the way.
    void sizeRhymes(float others);
    void sizePearls(float size);
    void lightUp(int button);
    void putOut();
    void callGuest();
    void sendGuestsHome();
    void showOtherRhymes(bool isShown);
    void showPearls();
    Routine playFestival();
    bool arePearlsShown = false;
    Routine playMelody(int rhyme);
    void pulse(Ref<Object> button);
    void showNote(int button);
    size_t guestsHere = 0;
    std::vector<Vec2> places;  ///< of the rhymes
    RoutineHandle playing, melody;
    Ref<Campfire> campfire;  ///< where the guitar lies
};
