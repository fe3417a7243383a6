#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/sound_manager/ensemble.h"
#include "engine/sprite.h"
#include "games/music/piano_party/band_member.h"

namespace piano_party {

/// A place on the stage with its instrument.
struct Spot {
    int x = 0;
    std::string state;  ///< of whoever plays there; resting, it ends in `_idle`
    AudioClip loop;     ///< none where everybody sings with a voice of its own
    RECORD(Spot, x, state, loop)
};

/// A band of four on a beach, whose members the child wakes and changes about, and a row of keys to play along.
class PianoPartyGame : public MiniGameManager {
public:
    MANAGER(PianoPartyGame, MiniGameManager, restingColours, pressedColours, day, night, themeSign, voiceSign, themePictures,
            voicePictures, keys, members, spots)
    OPERATIONS(PianoPartyGame, shuffleBand, changeTheme, changeVoice)
    int voice = 0;                       ///< the keys sound like a piano (0) or a flute
    std::vector<Colour> restingColours;  ///< of the keys, by their voices
    std::vector<Colour> pressedColours;  ///< a pressed key takes one of them
    Ref<Object> day, night;
    Ref<Sprite> themeSign, voiceSign;
    std::vector<Picture> themePictures, voicePictures;  ///< by day and by night
    Ref<Object> keys;
    std::vector<Ref<BandMember>> members;
    std::vector<Spot> spots;
    Ref<Ensemble> band;  ///< all loops are parts of one piece, so every mix of them sounds right
    bool hasSwapped = false;

    void created() override { band = get<Ensemble>(); }
    void started() override;
    void changeTheme();
    void changeVoice();
    /// Deals the spots anew.
    void shuffleBand();
    /// Presses on members wait until everybody has landed.
    bool isAnybodyOnTheWay() const;
    const Spot* spotAt(Vec2 place) const;

protected:
    HelpingHand::Move nextMove() override;
};

/// Changes the stage or the keys.
class ChangeButton : public Component {
public:
    COMPONENT(ChangeButton, Component, change)
    Action change;
    void pressed() override;
};

}  // namespace piano_party
