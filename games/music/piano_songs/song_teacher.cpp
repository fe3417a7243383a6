#include "games/music/piano_songs/song_teacher.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/piano_songs.h"

namespace piano_songs {

void SongTeacher::startSong() {
    stopRoutines();
    indexSong = 0;
    setSong();
    playCurrentNote(song.at(0));
}

void SongTeacher::setSong() {
    if (auto entries = songEntries(PianoSongsGame::instance->songNumber); !entries.empty()) song = std::move(entries);
}

int SongTeacher::indexOfValue(std::string_view value) {
    auto found = std::ranges::find(notes, value);
    return found == notes.end() ? -1 : static_cast<int>(found - notes.begin());
}

// ---- The child plays

void SongTeacher::playCurrentNote(const SongStep& songNote) {
    if (songNote.note.empty()) return playNextNote();
    indexNote = indexOfValue(songNote.note);
    makeNote();
    selectedKeys.at(indexNote)->show();
}

void SongTeacher::makeNote() {
    Vec2 landing = landingPlaces.at(indexNote)->position();
    animatedNoteSprite = copyAt(noteTemplate, landing + Vec2{0, 15});
    move(animatedNoteSprite, landing, 1).then([this] { PianoSongsGame::instance->nextFingerIdleAnimation(indexNote); });
    animatedNoteSprite->get<FallingNote>()->setScale(0.75f);
    animatedNoteSprite->setParent(objectPointer());
}

bool SongTeacher::isAwaited(int key) const { return !PianoSongsGame::instance->playOn && !isOver() && key == indexNote; }

void SongTeacher::pianoOnClick(int clickedIndex) {
    if (!isAwaited(clickedIndex)) return;
    accompany(song[indexSong]);
    copyAt(PianoSongsGame::instance->sparkLightParticle, landingPlaces.at(clickedIndex)->position(),
           selectedKeys.at(clickedIndex)->parent());
    playNextNote();
}

void SongTeacher::accompany(const SongStep& songNote) {
    if (songNote.chord.empty()) return;
    hush(chord);
    chord = AudioClip("strum-" + songNote.chord);
    play(chord);
}

void SongTeacher::playNextNote() {
    moveNote();
    selectedKeys.at(indexNote)->hide();
    indexSong++;
    goOn();
}

void SongTeacher::goOn() {
    if (!isOver()) return playCurrentNote(song[indexSong]);
    PianoSongsGame::instance->songFinish();
    reset();
}

void SongTeacher::moveNote() {
    if (!animatedNoteSprite) return;
    auto note = animatedNoteSprite->get<FallingNote>();
    note->moveNote(4, 0.5f);
    note->destroyAfter(1.9f);
    animatedNoteSprite = nullptr;
}

// ---- The piano plays by itself

Routine SongTeacher::playFullSong() {
    moveNote();
    co_await seconds(0.05f);
    while (!isOver()) {
        if (song[indexSong].note.empty()) {
            co_await seconds(0.3f);
            indexSong++;
            continue;
        }
        co_await seconds(0.1f);
        int key = playNote(song[indexSong++]);
        co_await seconds(0.2f);
        selectedKeys.at(key)->hide();
    }
    goOn();
}

int SongTeacher::playNote(const SongStep& songNote) {
    auto& scene = *PianoSongsGame::instance;
    int key = indexOfValue(songNote.note);
    scene.makeNote(pianoKeys.at(key)->position(), 0.75f, pianoKeys[key]->parent(), key);
    scene.sound(key, songNote.pitch);
    accompany(songNote);
    selectedKeys.at(key)->show();
    return key;
}

void SongTeacher::stopSong() {
    stopRoutines();
    hideHighlights();
    goOn();
}

void SongTeacher::reset() {
    stopRoutines();
    if (animatedNoteSprite) animatedNoteSprite->get<FallingNote>()->destroyAfter(0.01f);
    indexNote = indexSong = 0;
    hideHighlights();
    song.clear();
}

void SongTeacher::hideHighlights() {
    for (auto& key : selectedKeys) key->hide();
}

}  // namespace piano_songs
