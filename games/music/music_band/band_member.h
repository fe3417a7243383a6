#pragma once
#include "core/character/wardrobe.h"
#include "engine/audio_source.h"

namespace music_band {

/// A garment for each part.
struct Costume {
    std::vector<Garment> garments;
    RECORD(Costume, garments)
};

/// Wears its next costume at every tap, and takes a moment for it.
class ClothesChanger : public Component {
public:
    COMPONENT(ClothesChanger, Component, costumes, parts, costume)
    std::vector<Costume> costumes;
    std::vector<Ref<DressedPart>> parts;
    int costume = 0;  ///< what it wears; it begins with the one after this

    void started() override { run(change()); }
    void pressed() override;

protected:
    virtual void answer() { run(change()); }

private:
    Routine change();
    bool isChanging = false;
};

struct Instrument {
    Picture picture;
    std::vector<AudioClip> notes;  ///< of the costumes, as the member with the lowest part plays them
    RECORD(Instrument, picture, notes)
};

/// A member of the band. It plays one note, and which one depends on what it wears.
class BandMember : public ClothesChanger {
public:
    COMPONENT(BandMember, ClothesChanger, instruments, part, held, light)
    OPERATIONS(BandMember, playAround)
    std::vector<Instrument> instruments;
    int part = 0;       ///< so many notes higher than the lowest, so that all make a tune while they are dressed alike
    Ref<Sprite> held;   ///< its instrument
    Ref<Object> light;  ///< is there while it plays

    void started() override;

    void playNote();
    void take(int index);
    /// Now and then it does something of its own.
    void playAround() { run(trick()); }

protected:
    void answer() override;

private:
    Routine note();
    Routine trick();
    RoutineHandle playing;
    int instrument = 0;
};

}  // namespace music_band
