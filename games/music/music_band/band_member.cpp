/*
 * Dresses a figure in its next costume at a tap, and lets a band member sound the note that
 * belongs to it. change() runs once at the start and then for each tap that pressed() lets
 * through. BandMember wraps its own answer() around that, while the game reaches playNote() and
 * take() from outside.
 */
#include "games/music/music_band/band_member.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/while.h"
#include "games/music/music_band/music_band.h"

namespace music_band {

constexpr float moment = 0.3f;

/// It keeps the finger meanwhile: whoever stands behind it was not meant.
void ClothesChanger::pressed() {
    if (!isChanging) answer();
}

Routine ClothesChanger::change() {
    While changing(isChanging);
    costume = (costume + 1) % static_cast<int>(costumes.size());
    dress(parts, costumes[costume].garments);
    play(MusicBandGame::instance->newCostume);
    co_await seconds(moment);
}

void BandMember::started() {
    light->hide();
    ClothesChanger::started();
}

void BandMember::answer() {
    // Lowered before the change and raised after it, as `costume` moves on in between: from 1 to
    // 2, "1" goes down and "2" up.
    get<Animator>()->lower(std::to_string(costume));
    ClothesChanger::answer();
    get<Animator>()->raise(std::to_string(costume));
    playNote();
}

void BandMember::playNote() {
    // An older note still waiting would put out the light of the new one too early.
    playing.stop();
    playing = run(note());
}

Routine BandMember::note() {
    auto& notes = instruments.at(instrument).notes;
    // Costume 4 and part 2 with five notes give (4 + 2) % 5 = 1.
    SoundManager::instance->playOn(get<AudioSource>(), notes.at((costume + part) % notes.size()));
    light->show();
    get<Animator>()->playAnew("note_" + std::to_string(costume));
    RisingNote::rise(objectTemplate("core/character/note"), position() + Vec2{0.9f, 2.2f} * object().localScale().y, 1.2f);
    co_await seconds(moment);
    light->hide();
}

void BandMember::take(int index) {
    instrument = index;
    held->picture = instruments.at(index).picture;
}

Routine BandMember::trick() {
    co_await seconds(randomFloat(0.5f, 1.5f));
    if (light->isShown()) co_return;
    int drawn = randomInt(0, 6);
    if (drawn == 4) get<Animator>()->play("giggle");
    if (drawn == 2) get<Animator>()->play("look");
}

}  // namespace music_band
