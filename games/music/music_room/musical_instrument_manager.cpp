/*
 * Opens one instrument room at a time as a copy of its template, and brings the child back to the
 * main room, which is merely hidden meanwhile. Instrument buttons and the sliding menu both end in
 * the same opening step, but only the way from the main room has to quiet Vuv and hide that room.
 * Vuv's dance is a routine that can be cut short, so its collider and animation are restored both
 * at its end and by the reset.
 */
#include "games/music/music_room/musical_instrument_manager.h"

#include "core/character/musical_note_prefab.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/audio_source.h"
#include "engine/game.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace music_room {

void MusicalInstrumentManager::started() {
    GameManager::instance->disableClickOnScreen = false;
    letEachFingerHold();
    SoundManager::instance->Initialize();
}

void MusicalInstrumentManager::open(int index) {
    // There is none on the first visit. Later the old room has to go before its handle is
    // overwritten, or it would stay beside the new one.
    if (currentActiveMusicRoom) currentActiveMusicRoom->destroy();
    currentActiveMusicRoom = copy(musicInstrumentList.at(index));
    SoundManager::instance->StopAllSfxAndButtonSound();
    SoundManager::instance->PlayButtonSound();
}

void MusicalInstrumentManager::MusicItemButton(int index) {
    open(index);
    // Comes before the hiding: a dance that is cut short has turned the collider off, and Vuv
    // would take no tap after the return.
    vuvCharacter->ChracterResetToIdle();
    mainMusicRoom->hide();
}

void MusicalInstrumentManager::ChangeToNewMusicRoom(int index) { open(index); }

void MusicalInstrumentManager::ResetToMusicRoom() {
    SoundManager::instance->StopAllSfxAndButtonSound();
    // Follows the stop, which covers button sounds too and would silence this click.
    SoundManager::instance->PlayButtonSound();
    mainMusicRoom->show();
    if (currentActiveMusicRoom) currentActiveMusicRoom->destroy();
}

void MusicalInstrumentManager::GenerateNotePrefab(Vec2 notePosition, float scale, Ref<Object> noteParent) const {
    MusicalNotePrefab::rise(musicNotes, notePosition, scale, noteParent);
}

void MusicalInstrumentManager::LetFall() const { copy(randomOf(fallingParticles)); }

// ---- The main room

void MusicInstrumentButton::pressed() { punchScale(this, {0.12f, -0.1f}, 0.4f); }

void MusicInstrumentButton::released() {
    // A press only makes the button bounce. The room opens on release, and not if the touch was
    // lost on the way.
    if (!isTouchLost()) MusicalInstrumentManager::instance->MusicItemButton(instrumentId);
}

void MusicRoomVuvCharacter::started() { sing(defaultAudioClip); }

/// With a voice of its own: the room's other sounds are shut off for a moment whenever another room opens.
void MusicRoomVuvCharacter::sing(const AudioClip& clip) { SoundManager::instance->PlaySFX(get<AudioSource>(), clip); }

void MusicRoomVuvCharacter::released() {
    if (isTouchLost()) return;
    // Off before the dance begins, so no second tap can start another beside it; OnTapAnimation()
    // or the reset turns it on again.
    charCollider->setOn(false);
    ParticleEffectOnCharacter();
    run(OnTapAnimation());
}

void MusicRoomVuvCharacter::ParticleEffectOnCharacter() {
    copyAt(MusicalInstrumentManager::instance->sparkParticle, particlePos->position())->setLocalScale(1.5f);
    play(particleSound);
}

// State, sound and duration come from one entry, so they belong together. With a duration of 4,
// Vuv takes taps again after four seconds, hums, sparkles and returns to state "1", the same in
// which the reset leaves it.
Routine MusicRoomVuvCharacter::OnTapAnimation() {
    VuvAnimation dance = randomOf(animClipList);
    charAni->play(dance.aniClipName);
    sing(dance.charSounds);
    co_await seconds(dance.duration);
    charCollider->setOn(true);
    sing(defaultAudioClip);
    ParticleEffectOnCharacter();
    charAni->play("1");
}

void MusicRoomVuvCharacter::ChracterResetToIdle() {
    // Comes first, or a dance still waiting would wake later, sparkle and start the humming while
    // another room is open.
    stopRoutines();
    charAni->reset();
    charAni->play("1");
    charCollider->setOn(true);
}

// ---- The menu of a room

void PlusButtonClick::started() {
    // The flag is read and cleared in one step, so only the first menu opens by itself, and
    // without a click.
    if (std::exchange(MusicalInstrumentManager::instance->musicPianoPlusButtonMoveUp, false)) MenuMoveDown();
}

// The panel moves from wherever it is. With the button off for that second, each slide starts at
// an end: from 0 to -2.8 and back with the usual distance.
void PlusButtonClick::slide(float by) {
    get<Button>()->setOn(false);
    moveLocal(movePanel, movePanel->localPosition() + Vec2{0, by}, 1).ease(Ease::linear).then([this] {
        get<Button>()->setOn(true);
    });
}

void PlusButtonClick::MenuMoveDown() {
    slide(-distance);
    moveUp = true;
}

void PlusButtonClick::OnPlusButtonClick() {
    SoundManager::instance->PlayButtonSound();
    // moveUp tells that the panel is down, so the next click has to take it up.
    if (!moveUp) return MenuMoveDown();
    slide(distance);
    moveUp = false;
}

void PlusButtonClick::OnMenuItemClick(int itemIndex) { MusicalInstrumentManager::instance->ChangeToNewMusicRoom(itemIndex); }

}  // namespace music_room
