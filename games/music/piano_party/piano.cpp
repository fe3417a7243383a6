#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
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

    auto surfer = [](const Key& one) { return one->object().child("Surfer"); };
    surfer(key)->show();
    surfer(key)->get<Animator>()->play("leap");
    surfer(key)->child("Look")->get<Animator>()->play("happy");
    if (tide->isShown() || !std::ranges::all_of(colliders, [&](auto& one) { return surfer(one)->isShown(); })) return;
    tide->show();
    play(tideComes);
    scene.dive();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
}

void Piano::rest(Key key) { key->get<Sprite>()->colour = SceneManagerPianoParty::instance->restingColour(); }

}  // namespace piano_party
