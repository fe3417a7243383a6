#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

void Piano::playKey(Key key) {
    SceneManagerPianoParty& scene = *SceneManagerPianoParty::instance;
    auto voices = key->object().allBelow<AudioSource>();
    SoundManager::instance->playSFX(voices.at(scene.isPiano ? 0 : 1));
    key->get<Sprite>()->colour = randomOf(scene.colours);
    punch(key, {0, -0.16f}, 0.25f);
    generateNotePrefab(key->position(), 1, key->object().parent()->parent());
    copyAt(sparkPrefab, key->position());
}

void Piano::rest(Key key) { key->get<Sprite>()->colour = SceneManagerPianoParty::instance->restingColour(); }

}  // namespace piano_party
