#pragma once
#include <set>

#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/places.h"
#include "engine/interface/button.h"
#include "games/music/music_band/band_member.h"

namespace music_band {

/// A band that sleeps until the child wakes one after the other, and then plays the same few notes over and over. The child
/// changes the tune, the instruments and the light. A tap on an instrument gives it to all, and leads them to its own place;
/// pulled onto a member, it is for that one alone. Once all have been heard, the band marches through all their places, the
/// finger conducts, and after the last bow it sleeps again.
class SceneManagerMusicBand : public Manager {
public:
    MANAGER(SceneManagerMusicBand, Manager, instrumentsButtons, lightButton, lightSprite, bgObject, character, audience, tap,
            tap2, nightShow, places, formations, band, hanging, dusk, help, rocket, sprays, air, wonders, post, curtain, chicks,
            arrives)

    std::vector<Ref<Button>> instrumentsButtons;  ///< in the order of `Instrument`
    Ref<Button> lightButton;
    std::vector<Ref<Object>> lightSprite, bgObject;  ///< the second one is there while the light is on
    Ref<Object> nightShow;                           ///< beams and fireflies, while it is off
    Ref<Places> places;                              ///< where each instrument sounds best, by day
    std::vector<Ref<Object>> formations;             ///< in the order of `places`: a seat for each child of `band`
    Ref<Object> band;
    Ref<Object> hanging;               ///< the instruments, which wait above the view until all are awake
    Ref<Sprite> dusk;                  ///< lies over the place while they sleep
    Ref<Object> rocket;                ///< for each touch during the encore
    std::vector<Ref<Object>> sprays;   ///< for each note of an instrument,
    std::vector<Ref<Object>> wonders;  ///< and for each round in which all play it
    Ref<Object> air;                   ///< behind the band, where those fly
    Ref<Object> post;                  ///< between two places through which they march
    Ref<Object> curtain;               ///< falls in the end
    Ref<HelpingHand> help;
    bool lightOn = true;
    std::vector<Ref<BandMember>> character;  ///< in the order in which they play
    std::vector<Ref<Animator>> audience;     ///< hops after each round of the tune
    AudioClip tap, tap2;

    std::vector<Ref<Animator>> chicks;  ///< who come to listen
    AudioClip arrives;

    void started() override;
    void frame() override;
    void wokenUp();
    /// For whoever leaps there.
    void cheer(Vec2 place);
    /// The child has changed something. Now and then that brings another listener.
    void changed();
    void spray(Instrument instrument, Vec2 place) { copyAt(sprays.at(static_cast<size_t>(instrument)), place); }
    void bgOnOff();
    void instrumentChangeValuePass(Instrument assigned);

private:
    size_t changes = 0;
    Ref<BandMember> nextSleeper() const;
    HelpingHand::Move nextMove() const;
    Standstill standstill;
    bool hasChosen = false;  ///< an instrument
    Routine gamePlayStart();
    void characterInstrumentChange(int index);
    Ref<BandMember> memberAt(Vec2 place) const;
    void conduct();
    void standAt(int place);
    void leapTo(int place);
    Routine encore();
    Routine march();
    Routine marchTo(int place);
    Routine endShow();
    void takeOwnInstruments();
    void answerRound();
    void hear(Instrument instrument);
    Instrument played = Instrument::harp;  ///< as the child wants it
    std::set<Instrument> heard;            ///< since the last encore
    bool isEncore = false;
    Ref<BandMember> conducted;  ///< to whom the finger points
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
