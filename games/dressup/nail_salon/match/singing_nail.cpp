#include "games/dressup/nail_salon/match/singing_nail.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

/// Softer than a word: many of them ring together.
void SingingNail::created() {
    voice = object().add<AudioSource>();
    voice->volume = 0.7f;
}

void SingingNail::sing() {
    constexpr double once = 0.1;  // also if several ask for it at a time
    if (gameSeconds() - begin < once) return;
    begin = gameSeconds();
    SoundManager::instance->playSFX(voice, note);
    get<Nail>()->laugh();
    after(1, [this] { get<Nail>()->calmDown(); });
    punchScale(this, {0.25f, 0.25f}, 0.4f);
    RisingNote::rise(objectTemplate("core/character/note"), position());
    FreeDesign::instance->owner->play("dance");
}

}  // namespace nail_salon
