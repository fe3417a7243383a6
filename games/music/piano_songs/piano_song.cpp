#include "games/music/piano_songs/piano_song.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/scene_manager_song.h"

namespace piano_songs {

void PianoSong::press(int index) {
    if (GameManager::instance->disableClickOnScreen) return;
    auto& scene = *SceneManagerSong::instance;
    scene.sound(index, scene.songScript->pitchOf(index));
    scene.songScript->Piano_onclick(index);
    scene.fingerPuppetFingers.at(index)->OnTap();
}

void PianoSongButtonOnClick::press(int index) {
    VoiceButtons::press(index);
    SceneManagerSong::instance->soundId = index;
}

void AnimalSongClick::press(int index) {
    SoundManager::instance->PlaySFX(colliders[index]->get<AudioSource>());
    colliders[index]->get<Animator>()->play("action");
}

}  // namespace piano_songs
