#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/sound_manager/ensemble.h"
#include "engine/sprite.h"
#include "games/music/piano_party/party_piano_drag.h"

namespace piano_party {

/// A place on the stage with its instrument.
struct Spot {
    int x = 0;
    std::string state;  ///< of whoever plays there; resting, it ends in `_idle`
    AudioClip loop;     ///< none where everybody sings with a voice of its own
    RECORD(Spot, x, state, loop)
};

/// A band of four on a beach, whose members the child wakes and changes about, and a row of keys to play along.
class SceneManagerPianoParty : public MiniGameManager {
public:
    MANAGER(SceneManagerPianoParty, MiniGameManager, isPiano, defaultKeyColorPiano, defaultKeyColorFlute, colors, dayBg, nightBg,
            bgBtn, musicBtn, bgBtnSprite1, musicBtnSprite1, bgBtnSprite2, musicBtnSprite2, pianoKeyParent, allCharacter, spots)
    OPERATIONS(SceneManagerPianoParty, OnShuffleCharacter)
    bool isPiano = true;  ///< else the keys sound like a flute
    Colour defaultKeyColorPiano, defaultKeyColorFlute;
    std::vector<Colour> colors;  ///< a pressed key takes one of them
    Ref<Object> dayBg, nightBg;
    Ref<Sprite> bgBtn, musicBtn;
    Picture bgBtnSprite1, musicBtnSprite1;  ///< by day
    Picture bgBtnSprite2, musicBtnSprite2;  ///< by night
    Ref<Object> pianoKeyParent;
    std::vector<Ref<PartyPianoDrag>> allCharacter;
    std::vector<Spot> spots;
    Ref<Ensemble> band;  ///< all loops are parts of one piece, so every mix of them sounds right
    bool hasSwapped = false;

    void created() override { band = get<Ensemble>(); }
    void started() override;
    void ChangeTheam();
    void ChangeInstrument();
    /// Deals the spots anew.
    void OnShuffleCharacter();
    /// Presses on members wait until everybody has landed.
    bool IsMovingObjects() const;
    const Spot* SpotAt(Vec2 place) const;
    const Colour& RestingColour() const { return isPiano ? defaultKeyColorPiano : defaultKeyColorFlute; }

protected:
    HelpingHand::Move nextMove() override;
};

/// The two buttons that change the stage and the keys.
class PianoPartyBtn : public Component {
public:
    enum class PianoItemsBtn { theamBtn, musicBtn };
    COMPONENT(PianoPartyBtn, Component, pianoItemsBtn)
    PianoItemsBtn pianoItemsBtn = PianoItemsBtn::theamBtn;
    void pressed() override;
};

}  // namespace piano_party
