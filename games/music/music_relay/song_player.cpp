#include "games/music/music_relay/song_player.h"

#include "core/sound_manager/sound_manager.h"

namespace music_relay {

void SongPlayer::playNote(int set, int note) { play(sounds.at(set).notes.at(note), {.overlaps = true}); }

}  // namespace music_relay
