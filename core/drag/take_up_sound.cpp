/*
 * Notes a take-up at once but plays in `frame`, once however many there were.
 */
#include "core/drag/take_up_sound.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sparing.h"

void TakeUpSound::created() {
    Drag::onHeld.listen(this, [this](Ref<Object>) { isTakenUp = true; });
}

void TakeUpSound::frame() {
    if (std::exchange(isTakenUp, false)) playUnlessAnswered(sound);
}
