/*
 * Plays a drum for each press and lets songs join or leave the ensemble, unless the world is
 * locked. The sound and the wobble of a drum come from the collider that was pressed.
 */
#include "games/music/music_room/drums.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/game.h"

namespace music_room {

void Drums::press(int index) {
    if (GameManager::instance->worldLock) return;
    SoundManager::instance->playOn(colliders[index]->get<AudioSource>());
    colliders[index]->object().getBelow<Animator>()->playAnew("wobble");
}

void Drums::toggleSong(std::string button) {
    if (GameManager::instance->worldLock) return;
    auto place = findObject(button);
    AudioClip song = place->get<AudioSource>()->clip;
    // Asked before the song joins or leaves, so its opposite is the new state that the button has
    // to show.
    bool isPlaying = songs->isPlaying(song);
    isPlaying ? songs->leave(song) : songs->join(song);
    place->get<Animator>()->setFlag("play", !isPlaying);
}

}  // namespace music_room
