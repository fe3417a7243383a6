/*
 * Sounds a song at a steady pace; laneNumber is read afresh at each note, so a lane change is
 * heard from the next one.
 */
#include "games/music/music_relay/lane_audio.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_relay/music_relay.h"

namespace music_relay {

Routine SongPlayer::songSelect(int song) {
    int count = knowSongLength(song);
    co_await seconds(interval);
    for (int i = 0; i < count; i++) {
        int note = songs.at(song).noteNumber[i];
        playNote(laneNumber, note);
        MusicRelayGame::instance->callback.onNote(note);
        // Closed one interval before the routine ends; an empty song skips this.
        if (i == count - 1) MusicRelayGame::instance->callback.onLanesOpen(false);
        co_await seconds(interval);
    }
}

void SongPlayer::playNote(int set, int note) { play(noteSounds.at(set).audios.at(note), {.overlaps = true}); }

}  // namespace music_relay
