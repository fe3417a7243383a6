#pragma once
#include "engine/audio.h"
#include "engine/event.h"
#include "engine/object.h"

namespace music_relay {

/// The sounds of one lane, or of one runner's voice: a clip for each note number.
struct NoteSounds {
    std::vector<AudioClip> audios;
    RECORD(NoteSounds, audios)
};
struct Song {
    std::vector<int> noteNumber;
    RECORD(Song, noteNumber)
};

/// Plays a song note by note, each in the sounds of the lane where the runner is by then.
class SongPlayer : public Component {
public:
    COMPONENT(SongPlayer, Component, noteSounds, songs)
    std::vector<NoteSounds> noteSounds;  ///< 0 to 5 of the lanes; 6, 7 and 8 of cow, cat and frog
    std::vector<Song> songs;
    int laneNumber = 1;  ///< the set that is heard

    static constexpr float interval = 0.5f;  ///< between two notes
    /// Ends one interval after the last note.
    Routine songSelect(int song);
    void playNote(int set, int note);
    int knowSongLength(int song) const { return static_cast<int>(songs.at(song).noteNumber.size()); }
};

}  // namespace music_relay
