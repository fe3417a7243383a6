#include "games/music/music_relay/lane_audio.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_relay/music_relay_manager.h"

namespace music_relay {

Routine SongPlayer::songSelect(int song) {
    int count = knowSongLength(song);
    co_await seconds(interval);
    for (int i = 0; i < count; i++) {
        int note = songList.at(song).noteNumber[i];
        playNote(laneNumber, note);
        MusicRelayManager::instance->callback.onNote(note);
        if (i == count - 1) MusicRelayManager::instance->callback.onLanesOpen(false);
        co_await seconds(interval);
    }
}

void SongPlayer::playNote(int set, int note) { play(laneAudioClipList.at(set).audios.at(note), {.overlaps = true}); }

}  // namespace music_relay
