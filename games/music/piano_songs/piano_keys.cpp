#include "games/music/piano_songs/piano_keys.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_songs/piano_songs.h"

namespace piano_songs {

void PianoKeys::press(int index) {
    if (GameManager::instance->worldLock) return;
    auto& scene = *PianoSongsGame::instance;
    scene.sound(index, scene.teacher->pitchOf(index));
    scene.teacher->hear(index);
    scene.puppets.at(index)->sing();
}

void ListeningAnimals::press(int index) {
    SoundManager::instance->playOn(colliders[index]->get<AudioSource>());
    colliders[index]->get<Animator>()->playAnew("action");
}

}  // namespace piano_songs
