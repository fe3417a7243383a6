#include "games/music/music_room/room_keyboards.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/music_room/musical_instrument_manager.h"

namespace music_room {

void RoomKeyboard::PlayPiano(Key key) {
    auto& room = *MusicalInstrumentManager::instance;
    auto index = std::ranges::find(colliders, key) - colliders.begin();
    SoundManager::instance->PlaySFX(key->get<AudioSource>(), voices.at(soundId).notes.at(index));
    key->object().child(0)->show();
    room.GenerateNotePrefab(key->position(), 1, key->object().parent()->parent());
    copyAt(room.sparkParticle, key->position(), key->object().parent());
    face->play("sing");
}

void RoomKeyboard::rest(Key key) { key->object().child(0)->hide(); }

void MusicPiano::PlayPiano(Key key) {
    RoomKeyboard::PlayPiano(key);
    punch(key, {0, -0.16f}, 0.25f);
    copyAt(MusicalInstrumentManager::instance->colorStarParticle, key->position(), key->object().parent());
}

void Xylophone::PlayPiano(Key key) {
    RoomKeyboard::PlayPiano(key);
    punchScale(key, {0.04f, -0.05f}, 0.5f);
    if (randomInt(0, 25) == 3) MusicalInstrumentManager::instance->LetFall();
}

constexpr float sinks = 0.14f, sinkingSeconds = 0.06f;

void Fluit::PlayPiano(Key key) {
    RoomKeyboard::PlayPiano(key);
    moveLocal(key->object().child(1), {0, -sinks}, sinkingSeconds);
    copyAt(breath, key->position());
}

void Fluit::rest(Key key) {
    RoomKeyboard::rest(key);
    moveLocal(key->object().child(1), {}, sinkingSeconds);
}

void MusicPianoControler::started() {
    GameManager::instance->disableClickOnScreen = false;
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    if (labels) run(labels->ShowPianoText(labels->dOREMI));
}

void PianoButtonOnClick::started() {
    VoiceButtons::started();
    select(0);
}

void PianoButtonOnClick::press(int index) {
    VoiceButtons::press(index);
    pianoScript->soundId = index;
    copyAt(MusicalInstrumentManager::instance->colorStarParticle, colliders[index]->position(),
           colliders[index]->object().parent());
}

}  // namespace music_room
