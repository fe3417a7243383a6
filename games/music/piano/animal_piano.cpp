/*
 * Gives the keys an animal's voice when its keyboard is enabled, and answers each key with sound,
 * colour, movement and the scene's eye animations. enabled() also hands its sounds and sources to
 * the scene, so the keyboard enabled last is the selected one.
 */
#include "games/music/piano/animal_piano.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano/piano.h"

namespace piano {

void AnimalPiano::enabled() {
    // Sources and sounds are paired by index; a source without a sound makes at() throw.
    for (size_t i = 0; i < animalAudioSources.size(); i++) animalAudioSources[i]->clip = animalSounds.at(i);
    PianoGame::instance->selectedAnimalSounds = animalSounds;
    PianoGame::instance->selectedAnimalAudioSources = animalAudioSources;
}

void AnimalPiano::playKey(Key key) {
    PianoGame& scene = *PianoGame::instance;
    scene.doEyeRotateAnimation(key->position());
    SoundManager::instance->playOn(key->get<AudioSource>());
    key->get<Sprite>()->colour = randomOf(scene.buttonColours);
    punch(key, {0, -0.16f}, 0.25f);
    Vec2 middle = key->position() - Vec2{0, 1.5f};
    auto keys = key->object().parent();
    makeNote(middle, 1.5f, keys->parent());
    copyAt(scene.sparkLightParticle, middle, keys);
    scene.playEyeAnimation();
}

}  // namespace piano
