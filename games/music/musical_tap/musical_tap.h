#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/scroll_cam.h"
#include "games/music/musical_tap/props.h"
#include "games/music/musical_tap/vuv.h"

namespace musical_tap {

/// A glade where everything sounds. Vuv dances in the middle and plays what the child hands over.
class MusicalTapGame : public MiniGameManager {
public:
    MANAGER(MusicalTapGame, MiniGameManager, rocks, honeyBeeAudios, rockTapSound, tappedOnInstruments, tutorial, offTutorial, vuv)
    std::vector<Ref<SingingRock>> rocks;
    std::vector<AudioClip> honeyBeeAudios;  ///< of the honey pot, one for each step of its story
    AudioClip rockTapSound;
    Ref<Instrument> selectedInstrument;  ///< the one that Vuv has
    bool tappedOnInstruments = false;    ///< a finger does not push the view
    Ref<Object> tutorial;
    bool offTutorial = false;
    Ref<Vuv> vuv;

    void started() override;
    /// All rocks sing, one after another. While they do, nothing starts them again.
    Routine doRockAnim();

private:
    void playTutorial();
    static Routine resetRock(Ref<SingingRock> rock);
    bool canTapOnRock = true;
};

/// Shows the whole glade once, and then lets the finger push the view from side to side.
class ScrollCam : public ::ScrollCam {
public:
    COMPONENT(ScrollCam, ::ScrollCam)

protected:
    bool isFree() const override { return !MusicalTapGame::instance->tappedOnInstruments; }
};

}  // namespace musical_tap
