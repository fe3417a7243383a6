/*
 * Takes a song's entries in turn, with the child pressing each key or with the piano doing it in
 * PlayFullSong. indexSong is the place in the song for both, and indexNote is the key the child
 * has to press. A press that isAwaited accepts goes through PlayNextNote, goOn and PlayCurrentNote
 * to the next key. Past the last entry, goOn tells the scene and resets.
 */
#include "games/music/piano_songs/songs.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/scene_manager_song.h"

namespace piano_songs {

void Songs::StartSong() {
    // A PlayFullSong still under way would go on moving indexSong.
    stopRoutines();
    indexSong = 0;
    SetSong();
    PlayCurrentNote(song.at(0));
}

void Songs::SetSong() {
    // A number without entries leaves the loaded song as it is.
    if (auto entries = songEntries(SceneManagerSong::instance->songNumber); !entries.empty()) song = std::move(entries);
}

int Songs::IndexOfValue(std::string_view value) {
    auto found = std::ranges::find(notes, value);
    // The place in notes is also the index into pianoKeys, pianoKeyMovePos and selectedKeys, so
    // all four must keep the same order.
    return found == notes.end() ? -1 : static_cast<int>(found - notes.begin());
}

// ---- The child plays

void Songs::PlayCurrentNote(const Entry& songNote) {
    if (songNote.note.empty()) return PlayNextNote();
    indexNote = IndexOfValue(songNote.note);
    GenerateNotePrefab();
    selectedKeys.at(indexNote)->show();
}

void Songs::GenerateNotePrefab() {
    Vec2 landing = pianoKeyMovePos.at(indexNote)->position();
    animatedNoteSprite = copyAt(musicNotePrefab, landing + Vec2{0, 15});
    move(animatedNoteSprite, landing, 1).then([this] { SceneManagerSong::instance->nextFingerIdleAnimation(indexNote); });
    animatedNoteSprite->get<FingerPuppetMusicNote>()->Scale(0.75f);
    animatedNoteSprite->setParent(objectPointer());
}

bool Songs::isAwaited(int key) const { return !SceneManagerSong::instance->playOn && !isOver() && key == indexNote; }

void Songs::Piano_onclick(int clickedIndex) {
    if (!isAwaited(clickedIndex)) return;
    // Before PlayNextNote, which moves indexSong to the next entry.
    accompany(song[indexSong]);
    copyAt(SceneManagerSong::instance->sparkLightParticle, pianoKeyMovePos.at(clickedIndex)->position(),
           selectedKeys.at(clickedIndex)->parent());
    PlayNextNote();
}

void Songs::accompany(const Entry& songNote) {
    if (songNote.chord.empty()) return;
    // Hushed while chord still holds it; after the assignment the old strum could no longer be
    // reached and both would ring.
    hush(chord);
    chord = AudioClip("strum-" + songNote.chord);
    play(chord);
}

void Songs::PlayNextNote() {
    MoveNotePrefab();
    selectedKeys.at(indexNote)->hide();
    indexSong++;
    goOn();
}

void Songs::goOn() {
    if (!isOver()) return PlayCurrentNote(song[indexSong]);
    SceneManagerSong::instance->SongFinish();
    Reset();
}

void Songs::MoveNotePrefab() {
    // During a rest no note waits, and one that was sent off is forgotten below, so it is not sent
    // twice.
    if (!animatedNoteSprite) return;
    auto note = animatedNoteSprite->get<FingerPuppetMusicNote>();
    note->MoveNotePrefab(4, 0.5f);
    note->Destroy(1.9f);
    animatedNoteSprite = nullptr;
}

// ---- The piano plays by itself

Routine Songs::PlayFullSong() {
    MoveNotePrefab();
    co_await seconds(0.05f);
    while (!isOver()) {
        if (song[indexSong].note.empty()) {
            co_await seconds(0.3f);
            indexSong++;
            continue;
        }
        co_await seconds(0.1f);
        // indexSong moves on before the wait, so StopSong during the sound hands the child the
        // following note, not this one.
        int key = playNote(song[indexSong++]);
        co_await seconds(0.2f);
        selectedKeys.at(key)->hide();
    }
    goOn();
}

int Songs::playNote(const Entry& songNote) {
    auto& scene = *SceneManagerSong::instance;
    int key = IndexOfValue(songNote.note);
    scene.GenerateNotePrefab(pianoKeys.at(key)->position(), 0.75f, pianoKeys[key]->parent(), key);
    scene.sound(key, songNote.pitch);
    accompany(songNote);
    selectedKeys.at(key)->show();
    return key;
}

void Songs::StopSong() {
    stopRoutines();
    // Before goOn, which lights the key that the child has to press next.
    hideHighlights();
    goOn();
}

void Songs::Reset() {
    stopRoutines();
    if (animatedNoteSprite) animatedNoteSprite->get<FingerPuppetMusicNote>()->Destroy(0.01f);
    indexNote = indexSong = 0;
    hideHighlights();
    // An empty song counts as over, so isAwaited refuses every key until another is loaded.
    song.clear();
}

void Songs::hideHighlights() {
    for (auto& key : selectedKeys) key->hide();
}

}  // namespace piano_songs
