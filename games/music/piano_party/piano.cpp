#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

void Piano::started() {
    MultiTouchKeyboard::started();
    silent = colliders;
}

void Piano::playKey(Key key) {
    SceneManagerPianoParty& scene = *SceneManagerPianoParty::instance;
    auto voices = key->object().allBelow<AudioSource>();
    SoundManager::instance->playSFX(voices.at(scene.isPiano ? 0 : 1));
    key->get<Sprite>()->colour = randomOf(scene.colours);
    punch(key, {0, -0.16f}, 0.25f);
    generateNotePrefab(key->position(), 1, key->object().parent()->parent());
    copyAt(sparkPrefab, key->position());

    auto surfer = key->object().child("Surfer");
    surfer->show();
    surfer->get<Animator>()->play("leap");
    surfer->child("Look")->get<Animator>()->play("happy");
    wave->swell();
    scene.clearSky();
    if (!wave->isRolling()) std::erase(silent, key);
    if (!silent.empty()) return;
    silent = colliders;
    tide->show();
    wave->come();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
}

void Piano::rest(Key key) { key->get<Sprite>()->colour = SceneManagerPianoParty::instance->restingColour(); }

}  // namespace piano_party
