#include "games/music/music_relay/song_player.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_relay/relay_events.h"

namespace music_relay {

constexpr float beat = 0.5f;

void SongPlayer::created() {
    RelayEvents::onSoundsChanged.listen(this, [this](int now) { set = now; });
    RelayEvents::onNoteWanted.listen(this, &SongPlayer::playNote);
}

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

void SongPlayer::playNote(int set, int note) { play(sounds.at(set).notes.at(note), {.overlaps = true}); }

}  // namespace music_relay
