#pragma once
#include "core/character/wardrobe.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/collider.h"

namespace music_band {

/// What the band can play; all members play the same.
enum class Instrument { harp, flute, drum, bell, piano, piano2 };

/// The costume of one look: a garment for each part.
struct Costume {
    std::vector<Garment> ChangeSprit;
    RECORD(Costume, ChangeSprit)
};

/// The notes of one instrument, one for each look.
struct InstrumentNotes {
    std::vector<AudioClip> sargam;
    RECORD(InstrumentNotes, sargam)
};

/// A member of the band. It plays one note, and which one depends on what it wears: a tap brings its next look.
class BandMember : public Component {
public:
    COMPONENT(BandMember, Component, musicInstrumentSprite, podium, expressions, expressionAnimator, characterChangeSprite,
              bodyParts, audioClips, instrumentPictures, timing, tapCount)
    OPERATIONS(BandMember, playSound, generateRandomNumber)

    int tapCount = 0;  ///< its look; it begins with the one after this
    std::vector<Ref<Object>> expressions;
    std::vector<Ref<Animator>> expressionAnimator;
    std::vector<Costume> characterChangeSprite;
    std::vector<Ref<DressedPart>> bodyParts;

    int musicType = 0;  ///< its instrument
    std::vector<InstrumentNotes> audioClips;
    std::vector<Picture> instrumentPictures;
    Ref<Sprite> musicInstrumentSprite;
    Ref<AudioSource> audioSource;

    Ref<Object> podium;  ///< lights up while it plays
    float timing = 0.3f;
    Ref<Collider> col;
    bool isPlayingSound = false;

    void started() override;
    void pressed() override { run(tap()); }

    void playSound() { run(playCharacterMusic()); }
    Routine playCharacterMusic();
    void changeMusic(int value);
    /// Now and then it does something of its own.
    void generateRandomNumber() { run(randomAnimation(randomFloat(0.5f, 1.5f))); }

private:
    Routine tap();
    void allExpressionOff();
    Routine randomAnimation(float value);
};

}  // namespace music_band
