/*
 * Makes the strings sound and swing, and runs the buttons beside them: single notes and rhymes. A
 * rhyme is one routine that keeps time with its music and starts a second one, which shows the
 * notes. What a rhyme changes, such as the quiet background music, the dancing friends and the
 * shining lantern, is put back in endRhyme, whether it is stopped or runs out. `playingRhyme` ties
 * it together and is -1 while none plays.
 */
#include "games/music/guitar_strings.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/in_step.h"

// The size at which a button rests.
constexpr float buttonSize = 1.15f;
constexpr int scaleBegins = 6;  // the buttons of single notes, after the rhymes

namespace {

struct MelodyNote {
    int degree;   ///< of the scale
    int eighths;  ///< how long it lasts
};

// Reads "c3 d2 c'" as degree 0 for three eighths, degree 1 for two and degree 7 for one. Blanks
// and other signs are skipped.
std::vector<MelodyNote> readMelody(const std::string& score) {
    std::vector<MelodyNote> notes;
    for (size_t i = 0; i < score.size(); i++) {
        if (!std::isalpha(score[i])) continue;
        MelodyNote note{.degree = static_cast<int>(std::string_view("cdefgab").find(static_cast<char>(std::tolower(score[i])))),
                        .eighths = 1};
        // The octave mark comes before the length, as in "c'2".
        if (i + 1 < score.size() && score[i + 1] == '\'') {
            note.degree += 7;
            i++;
        }
        // The length is a single digit, so a note lasts nine eighths at most.
        if (i + 1 < score.size() && std::isdigit(score[i + 1])) note.eighths = score[++i] - '0';
        notes.push_back(note);
    }
    return notes;
}

}  // namespace

void GuitarStrings::playKey(Key key) {
    SoundManager::instance->playOn(key->get<AudioSource>());
    swingString(static_cast<int>(indexOf(key)));
    Vec2 place = touchedPlace(key);
    makeNote(place, 1, key->object().parent()->parent());
    copyAt(sparkTemplate, place);
}

// String 0 swings by 0.07 and string 3 by 0.034.
void GuitarStrings::swingString(int index) { swing(colliders.at(index), 0.07f - 0.012f * static_cast<float>(index)); }

// Two neighbouring notes share a string: degrees 0 and 1 swing the first, 6 and 7 the fourth.
void GuitarStrings::strum(int degree) { swingString(degree / 2); }

void GuitarButtons::started() {
    PressedColliders::started();
    SoundManager::instance->playMusic(music, true);
    campfire = findFirst<Campfire>();
}

// The buttons may go in the middle of a rhyme, while the music is silent.
void GuitarButtons::disabled() { SoundManager::instance->setMusicVolume(1); }

void GuitarButtons::press(int index) {
    if (index >= scaleBegins) {
        SoundManager::instance->playOn(toneSource, sounds.at(index));
        showNote(index);
        // During a rhyme the guitar goes on singing instead.
        if (playingRhyme < 0) guitar->playAnew("nod");
        return;
    }
    // Must be asked before endRhyme, which sets playingRhyme to -1. A second press on the same
    // button then only stops.
    bool isSame = index == playingRhyme;
    playing.stop();
    endRhyme();
    if (!isSame) playing = run(playRhyme(index));
}

/// It lasts as long as its music, also when that is not heard.
Routine GuitarButtons::playRhyme(int i) {
    // Set first, because shine finds the lantern by it.
    playingRhyme = i;
    SoundManager::instance->setMusicVolume(0);
    SoundManager::instance->playOn(rhymeSource, sounds.at(i));
    guitar->play("sing");
    campfire->dance();
    shine(true);
    melody = run(playMelody(i));
    for (double end = playedTime() + sounds.at(i).length(); playedTime() < end;) {
        pulse(colliders.at(i)->objectPointer());
        co_await seconds(0.5f);
    }
    endRhyme();
}

/// Its notes fill the whole length of the music. Each is shown when it is heard: waits that are rounded to frames would add up.
Routine GuitarButtons::playMelody(int rhyme) {
    auto notes = readMelody(melodies.at(rhyme));
    int eighths = 0;
    for (auto& one : notes) eighths += one.eighths;
    // Six eighths in a clip of three seconds last half a second each.
    float eighth = sounds.at(rhyme).length() / static_cast<float>(eighths);
    double end = playedTime();
    for (size_t i = 0; i < notes.size(); i++) {
        float length = eighth * static_cast<float>(notes[i].eighths);
        // Added up from the start of the melody, so a late frame does not delay the notes that
        // follow.
        end += length;
        showNote(scaleBegins + notes[i].degree);
        if (i + 1 < notes.size()) {
            Vec2 next = colliders.at(scaleBegins + notes[i + 1].degree)->position();
            // What is left until the next note, so the picture lands just as that one is shown.
            // After a late frame it is shorter than the note.
            float rest = std::max(0.f, static_cast<float>(end - playedTime()));
            // Longer notes make higher hops, up to 1.3.
            jump(hopper, next, std::min(2 * length, 1.3f), 1, rest).ease(Ease::linear);
        }
        co_await until([end] { return playedTime() >= end; });
    }
}

/// Out of the shining lantern comes its picture, to hop from note to note.
void GuitarButtons::shine(bool isShining) {
    auto& lantern = colliders.at(playingRhyme)->object();
    lantern.child("Light")->setShown(isShining);
    if (!isShining) {
        // The picture goes in a spark where it happens to be, even in the middle of a hop.
        copyAt(strings->sparkTemplate, hopper->position());
        return hopper->destroy();
    }
    auto song = lantern.child("Song");
    hopper = copyAt(song, song->position(), object().parent());
    hopper->setLocalScale(buttonSize);
    shiftOrder(hopper, 40);
}

void GuitarButtons::endRhyme() {
    // A press on a rhyme button comes through here even when nothing plays.
    if (playingRhyme < 0) return;
    // Stopped before shine destroys the hopper, which the melody would otherwise go on moving.
    melody.stop();
    // Still needs playingRhyme to find the lantern, so that is reset last.
    shine(false);
    campfire->listen();
    SoundManager::instance->stopSound(rhymeSource);
    SoundManager::instance->setMusicVolume(1);
    guitar->play("idle");
    playingRhyme = -1;
}

void GuitarButtons::pulse(Ref<Object> button) {
    scaleTo(button, 1, 0.1f);
    // Waits until the shrinking is done, then grows back to the resting size.
    scaleTo(button, buttonSize, 0.1f).after(0.1f);
}

/// The button of a note hops, its string swings, and the note flies up.
void GuitarButtons::showNote(int button) {
    auto key = colliders.at(button)->objectPointer();
    key->get<Animator>()->playAnew("hop");
    // Button 8 is degree 2 and so swings the second string.
    strings->strum(button - scaleBegins);
    RisingNote::rise(note, key->position() + Vec2{0, 0.6f}, 1.5f, object().parent());
}
