#pragma once
#include "engine/audio.h"
#include "engine/object.h"

namespace music_relay {

/// A clip for each note number.
struct NoteSounds {
    std::vector<AudioClip> notes;
    RECORD(NoteSounds, notes)
};
struct Song {
    std::vector<int> notes;
    RECORD(Song, notes)
};

/// The songs, and the sounds in which they are played.
class SongPlayer : public Component {
public:
    COMPONENT(SongPlayer, Component, sounds, songs)
    std::vector<NoteSounds> sounds;  ///< 0 to 5 of the lanes; 6, 7 and 8 of cow, cat and frog
    std::vector<Song> songs;

    void playNote(int set, int note);
};

}  // namespace music_relay
