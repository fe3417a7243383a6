#include "games/dressup/nail_salon/match/singing_nail.h"

#include "core/character/rising_note.h"
#include "core/sound_manager/sound_manager.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

void SingingNail::sing() {
    play(note, {.overlaps = true});
    punchScale(this, {0.25f, 0.25f}, 0.4f);
    RisingNote::rise(objectTemplate("core/character/note"), position());
    FreeDesign::instance->owner->play("dance");
}

}  // namespace nail_salon
