/*
 * Sounds the notes of a song at an even beat, and single notes that others ask for through
 * RelayEvents, on one audio source.
 */
#include "games/music/music_relay/song_player.h"

#include "engine/audio_source.h"
#include "games/music/music_relay/relay_events.h"

namespace music_relay {

constexpr float beat = 0.5f;

void SongPlayer::created() {
    RelayEvents::onSoundsChanged.listen(this, [this](int now) { set = now; });
    RelayEvents::onNoteWanted.listen(this, &SongPlayer::playNote);
}

// The set is read at each note, so a change of lane is heard from the next note on. Eight notes
// sound from 0.5 to 4 seconds; the lanes close with the last, and the routine ends at 4.5, which
// is what length() gives.
Routine SongPlayer::playSong(int song) {
    for (int note : songs.at(song).notes) {
        co_await seconds(beat);
        playNote(set, note);
        RelayEvents::onSongNote(note);
    }
    RelayEvents::onLanesOpen(false);
    co_await seconds(beat);
}

float SongPlayer::length(int song) const { return beat * static_cast<float>(songs.at(song).notes.size() + 1); }

void SongPlayer::playNote(int set, int note) { get<AudioSource>()->playAlso(sounds.at(set).notes.at(note).name()); }

}  // namespace music_relay
