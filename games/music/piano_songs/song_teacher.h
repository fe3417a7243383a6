#pragma once
#include <array>

#include "engine/audio.h"
#include "engine/object.h"
#include "games/music/piano_songs/song_table.h"

namespace piano_songs {

/// Leads the child through a song key by key, or plays it to the child.
class SongTeacher : public Component {
public:
    COMPONENT(SongTeacher, Component, noteTemplate, pianoKeys, landingPlaces, selectedKeys)
    static constexpr std::array<std::string_view, 8> notes{"c", "d", "e", "f", "g", "a", "b", "c1"};

    // In the order of the keys
    std::vector<Ref<Object>> pianoKeys;
    std::vector<Ref<Object>> landingPlaces;  ///< where notes land
    std::vector<Ref<Object>> selectedKeys;   ///< shown while the key is the one to press

    Ref<Object> noteTemplate;
    Ref<Object> animatedNoteSprite;  ///< the note that waits on its key
    std::vector<SongStep> song;      ///< empty while none is loaded
    int indexSong = 0;               ///< the place in it
    int indexNote = 0;               ///< the key to press

    void startSong();
    void setSong();
    void pianoOnClick(int clickedIndex);
    /// Where the tune leaves the piano's octave, the key that it waits for follows it.
    float pitchOf(int key) const { return isAwaited(key) ? song[indexSong].pitch : 1; }

    void playSong() { run(playFullSong()); }
    Routine playFullSong();
    /// The child goes on where the piano stopped.
    void stopSong();
    void reset();

    /// -1 if no key has that name.
    static int indexOfValue(std::string_view value);

private:
    bool isAwaited(int key) const;
    bool isOver() const { return indexSong >= static_cast<int>(song.size()); }
    void playCurrentNote(const SongStep& songNote);
    void playNextNote();
    /// To the note whose turn it is, or to the end.
    void goOn();
    /// Returns its key.
    int playNote(const SongStep& songNote);
    void makeNote();
    void moveNote();
    void hideHighlights();
    void accompany(const SongStep& songNote);
    AudioClip chord;  ///< rings until the next one
};

}  // namespace piano_songs
