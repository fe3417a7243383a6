#include "games/music/piano_songs/falling_note.h"
#include "games/music/piano_songs/scene_manager_piano_songs.h"

namespace piano_songs {

void FallingNote::started() {
    musicalNoteSprites = SceneManagerPianoSongs::instance->musicalNoteSprites;
    RisingNote::started();
}

}  // namespace piano_songs
