/*
 * Sounds the keys of the music room's keyboards and shows what goes with each tone.
 * RoomKeyboard::playKey plays the note of the current voice, and the derived keyboards call it
 * first and then add their own movement. KeyboardVoices only changes the voice index, which the
 * next key reads.
 */
#include "games/music/music_room/room_keyboards.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/music_room/music_room.h"

namespace music_room {

void RoomKeyboard::playKey(Key key) {
    auto& room = *MusicRoomGame::instance;
    // The voice is looked up at each press, so a change is heard from the next key on. An index
    // outside voices makes at() throw.
    SoundManager::instance->playOn(key->get<AudioSource>(), voices.at(voice).notes.at(indexOf(key)));
    key->object().child(0)->show();
    room.makeNote(key->position(), 1, key->object().parent()->parent());
    copyAt(room.sparkle, key->position(), key->object().parent());
    face->playAnew("sing");
}

void RoomKeyboard::rest(Key key) { key->object().child(0)->hide(); }

void MusicPiano::playKey(Key key) {
    RoomKeyboard::playKey(key);
    punch(key, {0, -0.16f}, 0.25f);
    copyAt(MusicRoomGame::instance->stars, key->position(), key->object().parent());
}

void Xylophone::playKey(Key key) {
    RoomKeyboard::playKey(key);
    punchScale(key, {0.04f, -0.05f}, 0.5f);
    // The upper bound is not drawn, so about one tone in 25 lets something fall.
    if (randomInt(0, 25) == 3) MusicRoomGame::instance->letFall();
}

constexpr float sinks = 0.14f, sinkingSeconds = 0.06f;

void Flute::playKey(Key key) {
    RoomKeyboard::playKey(key);
    // The target is a local place, not a step: pressing again while the cap is down cannot sink it
    // further, and rest() brings it back to zero.
    moveLocal(key->object().child("Cap"), {0, -sinks}, sinkingSeconds);
    copyAt(breath, key->position());
}

void Flute::rest(Key key) {
    RoomKeyboard::rest(key);
    moveLocal(key->object().child("Cap"), {}, sinkingSeconds);
}

void RoomMusic::started() { SoundManager::instance->playMusic(music, true); }

void KeyboardVoices::started() {
    VoiceButtons::started();
    select(0);
}

void KeyboardVoices::press(int index) {
    VoiceButtons::press(index);
    // The button's index is used as it is, so the buttons must stand in the order of the
    // keyboard's voices.
    keyboard->voice = index;
    copyAt(MusicRoomGame::instance->stars, colliders[index]->position(), colliders[index]->object().parent());
}

}  // namespace music_room
