#pragma once
#include "engine/animator.h"
#include "engine/interface/button.h"
#include "games/music/music_band/band_member.h"

namespace music_band {

/// A band that plays the same few notes over and over. The child changes the tune, the instruments and the light.
class MusicBandGame : public Manager {
public:
    MANAGER(MusicBandGame, Manager, instruments, chosen, lightButton, lit, members, audience, newCostume, newInstrument)

    std::vector<Ref<Button>> instruments;  ///< in the order of those of a member
    Ref<Object> chosen;                    ///< shines around the one that is played
    Ref<Button> lightButton;
    std::vector<Ref<Object>> lit;          ///< is there while the light is on
    std::vector<Ref<BandMember>> members;  ///< in the order in which they play
    std::vector<Ref<Animator>> audience;   ///< hops after each round of the tune
    AudioClip newCostume, newInstrument;

    void started() override;

private:
    Routine playTune();
    void give(int instrument);
    void switchLight();
};

}  // namespace music_band
