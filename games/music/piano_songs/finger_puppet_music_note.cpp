#include "games/music/piano_songs/finger_puppet_music_note.h"

#include "games/music/piano_songs/scene_manager_song.h"

namespace piano_songs {

void FingerPuppetMusicNote::started() {
    musicalNoteSprites = SceneManagerSong::instance->musicalNoteSprites;
    MusicalNotePrefab::started();
}

}  // namespace piano_songs
