#pragma once
#include "core/sound_manager/ensemble.h"
#include "games/music/pressed_colliders.h"

namespace music_room {

/// Drums of jelly. Every finger that comes down on one plays it.
class Drums : public PressedColliders {
public:
    COMPONENT(Drums, PressedColliders)
    OPERATIONS(Drums, toggleSong)
    /// Begins or ends the song of a button. All songs keep one time, so several go together.
    void toggleSong(std::string button);
    void created() override { songs = get<Ensemble>(); }

protected:
    void press(int index) override;

private:
    Ref<Ensemble> songs;
};

}  // namespace music_room
