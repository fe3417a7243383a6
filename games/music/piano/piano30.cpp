/*
 * Loads an animal's clips into its audio sources when enabled and passes both lists to
 * SceneManagerPiano. PlayPiano() turns the eyes to the key, plays its source, and adds colour, a
 * punch, a note and sparkles before the eye animation.
 */
#include "games/music/piano/piano30.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano/scene_manager_piano.h"

namespace piano {

void Piano30::enabled() {
    // Clips are matched to sources by position, so there must be at least as many clips as
    // sources.
    for (size_t i = 0; i < animalAudioSources.size(); i++) animalAudioSources[i]->clip = animalAudioClips.at(i);
    SceneManagerPiano::instance->selectedAnimalAudioClipList = animalAudioClips;
    SceneManagerPiano::instance->selectedAnimalAudioSources = animalAudioSources;
}

void Piano30::PlayPiano(Key key) {
    SceneManagerPiano& scene = *SceneManagerPiano::instance;
    scene.DoEyeRotateAnimation(key->position());
    SoundManager::instance->PlaySFX(key->get<AudioSource>());
    key->get<Sprite>()->colour = randomOf(scene.buttonColors);
    punch(key, {0, -0.16f}, 0.25f);
    // Note and sparkles appear 1.5 units below the key's own position.
    Vec2 middle = key->position() - Vec2{0, 1.5f};
    auto keys = key->object().parent();
    GenerateNotePrefab(middle, 1.5f, keys->parent());
    copyAt(scene.sparkLightParticle, middle, keys);
    scene.PlayEyeAnimation();
}

}  // namespace piano
