#include "games/music/piano_party/piano.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano_party/piano_party.h"

namespace piano_party {

void Piano::playKey(Key key) {
    PianoPartyGame& scene = *PianoPartyGame::instance;
    SoundManager::instance->playOn(key->get<AudioSource>(), voices.at(scene.voice).notes.at(indexOf(key)));
    key->get<Sprite>()->colour = randomOf(scene.pressedColours);
    punch(key, {0, -0.16f}, 0.25f);
    makeNote(key->position(), 1, key->object().parent()->parent());
    copyAt(sparkle, key->position());
}

void Piano::rest(Key key) {
    PianoPartyGame& scene = *PianoPartyGame::instance;
    key->get<Sprite>()->colour = scene.restingColours.at(scene.voice);
}

}  // namespace piano_party
