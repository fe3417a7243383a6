#include "games/music/music_room/music_room.h"

#include "core/character/rising_note.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/audio_source.h"
#include "engine/game.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace music_room {

void MusicRoomGame::started() {
    GameManager::instance->worldLock = false;
    letEachFingerHold();
    SoundManager::instance->initialize();
}

void MusicRoomGame::open(int index) {
    if (currentActiveMusicRoom) currentActiveMusicRoom->destroy();
    currentActiveMusicRoom = copy(musicInstruments.at(index));
    SoundManager::instance->stopSounds();
    SoundManager::instance->playButtonSound();
}

void MusicRoomGame::musicItemButton(int index) {
    open(index);
    vuvCharacter->characterResetToIdle();
    mainMusicRoom->hide();
}

void MusicRoomGame::changeToNewMusicRoom(int index) { open(index); }

void MusicRoomGame::resetToMusicRoom() {
    SoundManager::instance->stopSounds();
    SoundManager::instance->playButtonSound();
    mainMusicRoom->show();
    if (currentActiveMusicRoom) currentActiveMusicRoom->destroy();
}

void MusicRoomGame::makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent) const {
    RisingNote::rise(musicNotes, notePosition, scale, noteParent);
}

void MusicRoomGame::letFall() const { copy(randomOf(fallingParticles)); }

// ---- The main room

void MusicInstrumentButton::pressed() { punchScale(this, {0.12f, -0.1f}, 0.4f); }

void MusicInstrumentButton::released() {
    if (!isTouchLost()) MusicRoomGame::instance->musicItemButton(instrumentId);
}

/// Only one of them plays at a time.
void ShelfInstrument::answer() {
    for (auto& one : findAll<ShelfInstrument>()) one->stop();
    performance = run(perform());
}

void ShelfInstrument::stop() {
    performance.stop();
    hush(tune);
    get<Animator>()->play("idle");
}

Routine ShelfInstrument::perform() {
    ::play(tune);
    get<Animator>()->play("dance");
    for (float rest = tune.length(); rest > 0; rest -= 0.5f) {
        MusicRoomGame::instance->makeNote(position() + Vec2{randomFloat(-0.6f, 0.6f), 1.4f}, 0.9f, object().parent());
        co_await seconds(0.5f);
    }
    get<Animator>()->play("idle");
}

void HummingVuv::started() { sing(defaultSound); }

/// With a voice of its own: the room's other sounds are shut off for a moment whenever another room opens.
void HummingVuv::sing(const AudioClip& clip) { SoundManager::instance->playOn(get<AudioSource>(), clip); }

void HummingVuv::released() {
    if (isTouchLost()) return;
    charCollider->setOn(false);
    particleEffectOnCharacter();
    run(onTapAnimation());
}

void HummingVuv::particleEffectOnCharacter() {
    copyAt(MusicRoomGame::instance->sparkParticle, particlePlace->position())->setLocalScale(1.5f);
    play(particleSound);
}

Routine HummingVuv::onTapAnimation() {
    VuvAnimation dance = randomOf(animations);
    characterAnimator->play(dance.aniClipName);
    sing(dance.charSounds);
    co_await seconds(dance.duration);
    charCollider->setOn(true);
    sing(defaultSound);
    particleEffectOnCharacter();
    characterAnimator->play("1");
}

void HummingVuv::characterResetToIdle() {
    stopRoutines();
    characterAnimator->reset();
    characterAnimator->play("1");
    charCollider->setOn(true);
}

// ---- The menu of a room

void RoomMenu::started() {
    if (std::exchange(MusicRoomGame::instance->musicPianoPlusButtonMoveUp, false)) menuMoveDown();
}

void RoomMenu::slide(float by) {
    get<Button>()->setOn(false);
    moveLocal(movePanel, movePanel->localPosition() + Vec2{0, by}, 1).ease(Ease::linear).then([this] {
        get<Button>()->setOn(true);
    });
}

void RoomMenu::menuMoveDown() {
    slide(-distance);
    moveUp = true;
}

void RoomMenu::onPlusButtonClick() {
    SoundManager::instance->playButtonSound();
    if (!moveUp) return menuMoveDown();
    slide(distance);
    moveUp = false;
}

void RoomMenu::onMenuItemClick(int itemIndex) { MusicRoomGame::instance->changeToNewMusicRoom(itemIndex); }

}  // namespace music_room
