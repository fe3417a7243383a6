#pragma once
#include "core/character/rising_note.h"
#include "engine/audio.h"
#include "games/music/piano_songs/song_table.h"

namespace piano_songs {

/// Leads the child through a song key by key, or plays it to the child.
class SongTeacher : public Component {
public:
    COMPONENT(SongTeacher, Component, keys, note)
    std::vector<Ref<Object>> keys;  ///< each with a `Landing` for notes, and something `Lit` while it is the one to press
    Ref<Object> note;
    std::vector<SongStep> song;  ///< empty while none is loaded
    int step = 0;                ///< the place in it
    int awaited = 0;             ///< the key to press

    /// If there is none of that number, the one that is loaded begins again.
    void startSong(int number);
    /// The child has played a key.
    void hear(int key);
    /// Where the tune leaves the piano's octave, the key that it waits for follows it.
    float pitchOf(int key) const { return isAwaited(key) ? song[step].pitch : 1; }

    void playSong() { run(playFullSong()); }
    /// The child goes on where the piano stopped.
    void stopSong();
    void reset();

    /// -1 if no key has that name.
    static int keyOf(std::string_view name);

private:
    bool isAwaited(int key) const;
    bool isOver() const { return step >= static_cast<int>(song.size()); }
    /// To the note whose turn it is, or to the end.
    void goOn();
    void endStep();
    void awaitKey(int key);
    Ref<RisingNote> dropNote(Vec2 place);
    void letNoteRise();
    Routine playFullSong();
    /// Returns its key.
    int playStep(const SongStep& now);
    void accompany(const SongStep& now);
    Ref<Object> lightOf(int key) const { return keys.at(key)->child("Lit"); }
    void putLightsOut();

    Ref<RisingNote> waiting;  ///< the note on the key to press
    AudioClip chord;          ///< rings until the next one
};

}  // namespace piano_songs
