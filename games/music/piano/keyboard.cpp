/*
 * Answers a key with its sound, a random colour, a punch, a note and sparkles. It then tells
 * PianoGame where the key is, so that the singer can perform.
 */
#include "games/music/piano/keyboard.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/piano/piano.h"

namespace piano {

void Keyboard::playKey(Key key) {
    SoundManager::instance->playOn(key->get<AudioSource>());
    key->get<Sprite>()->colour = randomOf(colours);
    punch(key, {0, -0.16f}, 0.25f);
    Vec2 middle = key->position() - Vec2{0, 1.5f};
    makeNote(middle, 1.5f, objectPointer());
    copyAt(sparkle, middle, key->object().parent());
    PianoGame::instance->perform(key->position());
}

}  // namespace piano
