#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

void Piano::PlayPiano(Key key) {
    SceneManagerPianoParty& scene = *SceneManagerPianoParty::instance;
    auto voices = key->object().allBelow<AudioSource>();
    SoundManager::instance->PlaySFX(voices.at(scene.isPiano ? 0 : 1));
    key->get<Sprite>()->colour = randomOf(scene.colors);
    punch(key, {0, -0.16f}, 0.25f);
    GenerateNotePrefab(key->position(), 1, key->object().parent()->parent());
    copyAt(sparkPrefab, key->position());
}

void Piano::rest(Key key) { key->get<Sprite>()->colour = SceneManagerPianoParty::instance->RestingColour(); }

}  // namespace piano_party
