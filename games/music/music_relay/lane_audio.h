#pragma once
#include "engine/audio.h"
#include "engine/event.h"
#include "engine/object.h"

namespace music_relay {

/// The sounds of one lane, or of one runner's voice: a clip for each note number.
struct MusicRelay_AudioList {
    std::vector<AudioClip> audios;
    RECORD(MusicRelay_AudioList, audios)
};
struct MusicRelaySongListNoteNumber {
    std::vector<int> noteNumber;
    RECORD(MusicRelaySongListNoteNumber, noteNumber)
};

/// Plays a song note by note, each in the sounds of the lane where the runner is by then.
class MusicRelay_LaneAudioController : public Component {
public:
    COMPONENT(MusicRelay_LaneAudioController, Component, laneAudioClipList, songList)
    std::vector<MusicRelay_AudioList> laneAudioClipList;  ///< 0 to 5 of the lanes; 6, 7 and 8 of cow, cat and frog
    std::vector<MusicRelaySongListNoteNumber> songList;
    int laneNumber = 1;  ///< the set that is heard

    static constexpr float interval = 0.5f;  ///< between two notes
    /// Ends one interval after the last note.
    Routine SongSelect(int song);
    void PlayNote(int set, int note);
    int KnowSongLength(int song) const { return static_cast<int>(songList.at(song).noteNumber.size()); }
};

}  // namespace music_relay
