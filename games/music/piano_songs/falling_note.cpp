#include "games/music/piano_songs/falling_note.h"

#include "games/music/piano_songs/piano_songs.h"

namespace piano_songs {

void FallingNote::started() {
    musicalNotePictures = PianoSongsGame::instance->musicalNotePictures;
    RisingNote::started();
}

}  // namespace piano_songs
