#pragma once
#include "engine/audio.h"
#include "engine/object.h"
#include "games/music/scale.h"

namespace music_relay {

struct Song {
    std::vector<int> notes;
    RECORD(Song, notes)
};

/// Plays the songs, note by note, in the sounds of the lane where the runner is by then.
class SongPlayer : public Component {
public:
    COMPONENT(SongPlayer, Component, sounds, songs)
    std::vector<Scale> sounds;  ///< 0 to 5 of the lanes; 6, 7 and 8 of cow, cat and frog
    std::vector<Song> songs;

    void created() override;
    /// Ends one beat after the last note.
    Routine playSong(int song);
    float length(int song) const;

private:
    void playNote(int set, int note);
    int set = 1;  ///< the sounds that are heard
};

}  // namespace music_relay
