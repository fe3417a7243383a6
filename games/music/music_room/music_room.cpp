/*
 * Leads from the main room into the rooms of the instruments and back, and moves what stands in
 * the main room. A room is a copy of a template that is destroyed when it is left, while the main
 * room is only hidden and keeps its state. Doors and menus both go through the manager, which
 * closes the old room before it opens another.
 */
#include "games/music/music_room/music_room.h"

#include "core/character/rising_note.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/audio_source.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

namespace music_room {

void MusicRoomGame::started() {
    letEachFingerHold();
    SoundManager::instance->playMusic(SoundManager::instance->menuMusic, true);
    SoundManager::instance->welcome();
}

void MusicRoomGame::closeRoom() {
    if (room) room->destroy();
    // Comes before the click, which would otherwise be cut off with the other sounds.
    SoundManager::instance->stopSounds();
    playClick();
}

void MusicRoomGame::openRoom(int index) {
    closeRoom();
    mainRoom->hide();
    room = copy(rooms.at(index));
}

void MusicRoomGame::leaveRoom() {
    closeRoom();
    mainRoom->show();
    // Music that is still playing goes on instead of beginning again.
    if (!mixer.music().isPlaying()) SoundManager::instance->playMusic(SoundManager::instance->menuMusic, true);
}

void MusicRoomGame::makeNote(Vec2 place, float scale, Ref<Object> parent) const { RisingNote::rise(note, place, scale, parent); }

void MusicRoomGame::letFall() const { copy(randomOf(falls)); }

// ---- The main room

void RoomDoor::pressed() { punchScale(this, {0.12f, -0.1f}, 0.4f); }

void RoomDoor::released() {
    if (!isTouchLost()) MusicRoomGame::instance->openRoom(room);
}

/// Only one of them plays at a time.
void ShelfInstrument::answer() {
    // This one is among them, so a second tap ends its own performance first and the tune starts
    // over.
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
    // A note rises every half second as long as some of the tune is left. A tune of 2.2 seconds
    // gets five, at 0 to 2 seconds, and the dance ends at 2.5.
    for (float rest = tune.length(); rest > 0; rest -= 0.5f) {
        MusicRoomGame::instance->makeNote(position() + Vec2{randomFloat(-0.6f, 0.6f), 1.4f}, 0.9f, object().parent());
        co_await seconds(0.5f);
    }
    get<Animator>()->play("idle");
}

/// With a voice of its own: each song takes the place of the one before.
void HummingVuv::sing(const AudioClip& clip) { SoundManager::instance->playOn(get<AudioSource>(), clip); }

void HummingVuv::released() {
    if (!isTouchLost()) run(dance());
}

void HummingVuv::sparkle() {
    copyAt(MusicRoomGame::instance->sparkle, position() + Vec2{0, 2.25f})->setLocalScale(1.5f);
    play(sparkleSound);
}

Routine HummingVuv::dance() {
    // One number picks both the song and the animator state, so the states are named "0", "1" and
    // so on in the order of songs.
    int number = randomInt(0, static_cast<int>(songs.size()));
    get<Collider>()->setOn(false);
    sparkle();
    get<Animator>()->play(std::to_string(number));
    sing(songs[number]);
    co_await seconds(4);
    sing(hum);
    sparkle();
    rest();
}

// Also called from enabled(): a dance may have turned the collider off when the main room was
// hidden, and without this no tap would reach it again.
void HummingVuv::rest() {
    get<Animator>()->play("hum");
    get<Collider>()->setOn(true);
}

// ---- The menu of a room

void RoomMenu::started() {
    // Reads the flag and clears it in one step. It lives in the manager because each room brings a
    // new menu.
    if (std::exchange(MusicRoomGame::instance->isMenuNew, false)) slide();
}

void RoomMenu::toggle() {
    playClick();
    slide();
}

void RoomMenu::slide() {
    isOpen = !isOpen;
    // The way is relative to where the panel is now. A tap during the one second of sliding would
    // start from halfway and leave the panel in the wrong place.
    get<Button>()->setOn(false);
    Vec2 way{0, isOpen ? -2.8f : 2.8f};
    moveLocal(panel, panel->localPosition() + way, 1).ease(Ease::linear).then([this] { get<Button>()->setOn(true); });
}

}  // namespace music_room
