#pragma once
#include <set>

#include "core/motion/places.h"
#include "engine/interface/button.h"
#include "games/music/music_band/band_member.h"

namespace music_band {

/// Skates round and round.
class Ring : public Component {
public:
    COMPONENT(Ring, Component)
    void frame() override;

private:
    float time = 0;
};

/// A band that plays the same few notes over and over. The child changes the tune, the instruments and the light. Each instrument
/// has its own place and its own way to stand there; once all of them have been heard, there is an encore with everybody's own.
class SceneManagerMusicBand : public Manager {
public:
    MANAGER(SceneManagerMusicBand, Manager, instrumentsButtons, lightButton, lightSprite, bgObject, character, audience, tap,
            tap2, nightShow, places, formations, band, arch, chicks, arrives)

    std::vector<Ref<Button>> instrumentsButtons;  ///< in the order of `Instrument`
    Ref<Button> lightButton;
    std::vector<Ref<Object>> lightSprite, bgObject;  ///< the second one is there while the light is on
    Ref<Object> nightShow;                           ///< beams and fireflies, while it is off
    Ref<Places> places;                              ///< where each instrument sounds best, by day
    std::vector<Ref<Object>> formations;             ///< in the order of `places`: a seat for each child of `band`
    Ref<Object> band, arch;
    bool lightOn = true;
    std::vector<Ref<BandMember>> character;  ///< in the order in which they play
    std::vector<Ref<Animator>> audience;     ///< hops after each round of the tune
    AudioClip tap, tap2;
    bool hasBegun = false;  ///< the band has begun

    std::vector<Ref<Animator>> chicks;  ///< who come to listen
    AudioClip arrives;

    void started() override;
    /// The child has changed something. Now and then that brings another listener.
    void changed();
    void bgOnOff();
    void instrumentChangeValuePass(Instrument assigned);

private:
    size_t changes = 0;
    void showMiddle();
    void showAll();
    bool areAllSeen = false;
    Routine gamePlayStart();
    void characterInstrumentChange(int index);
    void standAt(int place);
    Routine encore();
    Instrument played = Instrument::harp;  ///< as the child wants it
    std::set<Instrument> heard;            ///< since the last encore
    bool isEncore = false;
    std::vector<Ref<Object>> standing;  ///< the members, in the order of their seats
};

/// Something that changes its clothes at a tap.
class ClothesChanger : public Component {
public:
    COMPONENT(ClothesChanger, Component, clothes, sprite)
    std::vector<Costume> clothes;
    std::vector<Ref<DressedPart>> sprite;
    Ref<Collider> col;
    int count = 0;  ///< what it wears

    void started() override;
    void pressed() override { run(tap()); }

private:
    Routine tap();
};

}  // namespace music_band
