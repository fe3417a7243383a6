#pragma once
#include "engine/interface/button.h"
#include "games/music/music_band/band_member.h"

namespace music_band {

/// A band that plays the same few notes over and over. The child changes the tune, the instruments and the light.
class MusicBandGame : public Manager {
public:
    MANAGER(MusicBandGame, Manager, instrumentsButtons, lightButton, lightSprite, bgObject, character, audience, tap, tap2)

    std::vector<Ref<Button>> instrumentsButtons;  ///< in the order of `Instrument`
    Ref<Button> lightButton;
    std::vector<Ref<Object>> lightSprite, bgObject;  ///< the second one is there while the light is on
    bool lightOn = true;
    std::vector<Ref<BandMember>> character;  ///< in the order in which they play
    std::vector<Ref<Animator>> audience;     ///< hops after each round of the tune
    AudioClip tap, tap2;
    bool hasBegun = false;  ///< the band has begun

    void started() override;
    void bgOnOff();
    void instrumentChangeValuePass(Instrument assigned);

private:
    Routine gamePlayStart();
    void characterInstrumentChange(int index);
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
