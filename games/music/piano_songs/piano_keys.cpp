#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/piano_keys.h"
#include "games/music/piano_songs/scene_manager_piano_songs.h"

namespace piano_songs {

void PianoKeys::press(int index) {
    if (GameManager::instance->disableClickOnScreen) return;
    auto& scene = *SceneManagerPianoSongs::instance;
    scene.sound(index, scene.songScript->pitchOf(index));
    scene.songScript->pianoOnClick(index);
    scene.fingerPuppetFingers.at(index)->onTap();
}

void InstrumentButtons::press(int index) {
    VoiceButtons::press(index);
    SceneManagerPianoSongs::instance->soundId = index;
}

void ListeningAnimals::press(int index) {
    SoundManager::instance->playSFX(colliders[index]->get<AudioSource>());
    colliders[index]->get<Animator>()->play("action");
}

}  // namespace piano_songs
