/*
 * Leads through a song step by step, either waiting for the child at each key or playing by a
 * routine. While the child plays, goOn looks at the step, awaitKey lights its key and drops a note
 * on it, and hear answers the right press and ends the step, which leads back to goOn. Both ways
 * share step, so one takes over where the other stopped. When no step is left, goOn reports the
 * end and clears the song.
 */
#include "games/music/piano_songs/song_teacher.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/piano_songs.h"

namespace piano_songs {

void SongTeacher::startSong(int number) {
    stopRoutines();
    if (auto chosen = songSteps(number); !chosen.empty()) song = chosen;
    step = 0;
    goOn();
}

int SongTeacher::keyOf(std::string_view name) {
    static constexpr std::array<std::string_view, 8> names{"c", "d", "e", "f", "g", "a", "b", "c1"};
    auto found = std::ranges::find(names, name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

void SongTeacher::goOn() {
    if (isOver()) {
        PianoSongsGame::instance->endSong();
        return reset();
    }
    // A rest asks nothing of the child: endStep counts it and calls goOn again, so several rests
    // in a row are passed at once.
    if (song[step].note.empty()) return endStep();
    awaitKey(keyOf(song[step].note));
}

void SongTeacher::endStep() {
    letNoteRise();
    // Before goOn, which lights the same key again when a note is repeated.
    lightOf(awaited)->hide();
    step++;
    goOn();
}

// ---- The child plays

void SongTeacher::awaitKey(int key) {
    awaited = key;
    lightOf(key)->show();
    Vec2 landing = keys.at(key)->child("Landing")->position();
    waiting = dropNote(landing);
    move(waiting, landing, 1).then([this] { PianoSongsGame::instance->puppets.at(awaited)->rest(); });
    waiting->object().setParent(objectPointer());
}

Ref<RisingNote> SongTeacher::dropNote(Vec2 place) {
    auto dropped = copyAt(note, place + Vec2{0, 15})->get<RisingNote>();
    dropped->setScale(0.75f);
    return dropped;
}

// After reset, awaited is 0 and the song is empty, so without isOver the first key would pass and
// hear would read a step that is not there.
bool SongTeacher::isAwaited(int key) const { return !PianoSongsGame::instance->isPlaying && !isOver() && key == awaited; }

void SongTeacher::hear(int key) {
    if (!isAwaited(key)) return;
    accompany(song[step]);
    copyAt(PianoSongsGame::instance->sparkle, keys.at(key)->child("Landing")->position(), keys[key]);
    endStep();
}

void SongTeacher::accompany(const SongStep& now) {
    if (now.chord.empty()) return;
    hush(chord);
    chord = AudioClip("strum-" + now.chord);
    play(chord);
}

void SongTeacher::letNoteRise() {
    if (!waiting) return;
    waiting->moveNote(4, 0.5f);
    waiting->destroyAfter(1.9f);
    waiting = nullptr;
}

// ---- The piano plays by itself

Routine SongTeacher::playFullSong() {
    letNoteRise();
    co_await seconds(0.05f);
    while (!isOver()) {
        if (song[step].note.empty()) {
            // As long as a note, which takes 0.1 and 0.2 seconds.
            co_await seconds(0.3f);
            step++;
            continue;
        }
        co_await seconds(0.1f);
        // step is already past the note while it sounds: stopped during step 4, the child goes on
        // with 5.
        int key = playStep(song[step++]);
        co_await seconds(0.2f);
        lightOf(key)->hide();
    }
    goOn();
}

int SongTeacher::playStep(const SongStep& now) {
    auto& scene = *PianoSongsGame::instance;
    int key = keyOf(now.note);
    Vec2 place = keys.at(key)->position();
    auto falling = dropNote(place);
    move(falling, place, 1.5f);
    falling->object().setParent(keys[key]->parent());
    falling->destroyAfter(1.9f);
    scene.puppets.at(key)->sing();
    scene.sound(key, now.pitch);
    accompany(now);
    lightOf(key)->show();
    return key;
}

void SongTeacher::stopSong() {
    stopRoutines();
    // The routine may have been stopped between lighting a key and putting it out.
    putLightsOut();
    goOn();
}

void SongTeacher::reset() {
    stopRoutines();
    if (waiting) waiting->destroy();
    awaited = step = 0;
    putLightsOut();
    song.clear();
}

void SongTeacher::putLightsOut() {
    for (auto& key : keys) key->child("Lit")->hide();
}

}  // namespace piano_songs
