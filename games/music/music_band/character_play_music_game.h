#pragma once
#include "core/character/wardrobe.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/collider.h"

namespace music_band {

/// What the band can play; all members play the same.
enum class Instument { hearp, flute, Drume, bell, Piono, Piono2 };

/// The costume of one look: a garment for each part.
struct CharacterParts {
    std::vector<Garment> ChangeSprit;
    RECORD(CharacterParts, ChangeSprit)
};

/// The notes of one instrument, one for each look.
struct SargamMusic {
    std::vector<AudioClip> sargam;
    RECORD(SargamMusic, sargam)
};

/// A member of the band. It plays one note, and which one depends on what it wears: a tap brings its next look.
class CharacterPlay_MusicGame : public Component {
public:
    COMPONENT(CharacterPlay_MusicGame, Component, musicInstumentSprit, podium, exprections, exprextionAnimator,
              characterChangeSprit, bodyParts, audioClipes, instumentSprit, timing, tapCount)
    OPERATIONS(CharacterPlay_MusicGame, PlaySound, GenerateRandomNumber)

    int tapCount = 0;  ///< its look; it begins with the one after this
    std::vector<Ref<Object>> exprections;
    std::vector<Ref<Animator>> exprextionAnimator;
    std::vector<CharacterParts> characterChangeSprit;
    std::vector<Ref<DressedPart>> bodyParts;

    int musicType = 0;  ///< its instrument
    std::vector<SargamMusic> audioClipes;
    std::vector<Picture> instumentSprit;
    Ref<Sprite> musicInstumentSprit;
    Ref<AudioSource> audioSource;

    Ref<Object> podium;  ///< lights up while it plays
    float timing = 0.3f;
    Ref<Collider> col;
    bool isPlayingSound = false;

    void started() override;
    void pressed() override { run(tap()); }

    void PlaySound() { run(PlayCharacterMusic()); }
    Routine PlayCharacterMusic();
    void ChangeMusic(int val);
    /// Now and then it does something of its own.
    void GenerateRandomNumber() { run(RandomAnimarion(randomFloat(0.5f, 1.5f))); }

private:
    Routine tap();
    void AllExprectionOff();
    Routine RandomAnimarion(float val);
};

}  // namespace music_band
