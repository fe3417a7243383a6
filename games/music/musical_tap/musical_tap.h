#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "games/music/musical_tap/props.h"
#include "games/music/musical_tap/vuv.h"

namespace musical_tap {

/// A glade where everything sounds. Vuv dances in the middle and plays what the child hands over.
class MusicalTapGame : public MiniGameManager {
public:
    MANAGER(MusicalTapGame, MiniGameManager, rocks, rockSound, tutorial, vuv)
    std::vector<Ref<SingingRock>> rocks;
    AudioClip rockSound;
    Ref<Instrument> instrument;  ///< the one that Vuv has
    Ref<Object> tutorial;
    Ref<Vuv> vuv;

    void started() override;
    /// All rocks sing, one after another. While they do, nothing starts them again.
    void singRocks();

private:
    Routine rockSong();
    bool areRocksSinging = false;
};

}  // namespace musical_tap
