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
    MANAGER(PianoPartyGame, MiniGameManager, isPiano, defaultKeyColourPiano, defaultKeyColourFlute, colours, dayBg, nightBg,
            bgButton, musicButton, bgButtonSprite1, musicButtonSprite1, bgButtonSprite2, musicButtonSprite2, pianoKeyParent,
            characters, spots)
    OPERATIONS(PianoPartyGame, onShuffleCharacter)
    bool isPiano = true;  ///< else the keys sound like a flute
    Colour defaultKeyColourPiano, defaultKeyColourFlute;
    std::vector<Colour> colours;  ///< a pressed key takes one of them
    Ref<Object> dayBg, nightBg;
    Ref<Sprite> bgButton, musicButton;
    Picture bgButtonSprite1, bgButtonSprite2;        ///< by day and by night
    Picture musicButtonSprite1, musicButtonSprite2;  ///< the piano and the flute that the keys sound like
    Ref<Object> pianoKeyParent;
    std::vector<Ref<BandMember>> characters;
    std::vector<Spot> spots;
    Ref<Ensemble> band;  ///< all loops are parts of one piece, so every mix of them sounds right
    bool hasSwapped = false;

    void created() override { band = get<Ensemble>(); }
    void started() override;
    void changeTheme();
    void changeInstrument();
    /// Deals the spots anew.
    void onShuffleCharacter();
    /// Presses on members wait until everybody has landed.
    bool isMovingObjects() const;
    const Spot* spotAt(Vec2 place) const;
    const Colour& restingColour() const { return isPiano ? defaultKeyColourPiano : defaultKeyColourFlute; }

protected:
    HelpingHand::Move nextMove() override;
};

/// The two buttons that change the stage and the keys.
class ChangeButton : public Component {
public:
    enum class Kind { themeButton, musicButton };
    COMPONENT(ChangeButton, Component, kind)
    Kind kind = Kind::themeButton;
    void pressed() override;
};

}  // namespace piano_party
