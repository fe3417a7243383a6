#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_party/piano_party.h"

namespace piano_party {

void Piano::playKey(Key key) {
    PianoPartyGame& scene = *PianoPartyGame::instance;
    auto voices = key->object().allBelow<AudioSource>();
    SoundManager::instance->playOn(voices.at(scene.isPiano ? 0 : 1));
    key->get<Sprite>()->colour = randomOf(scene.colours);
    punch(key, {0, -0.16f}, 0.25f);
    makeNote(key->position(), 1, key->object().parent()->parent());
    copyAt(sparkTemplate, key->position());
}

void Piano::rest(Key key) { key->get<Sprite>()->colour = PianoPartyGame::instance->restingColour(); }

}  // namespace piano_party
