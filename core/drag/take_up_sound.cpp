#include "core/drag/take_up_sound.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/ear.h"
#include "engine/game.h"

void TakeUpSound::created() {
    Drag::onHeld.listen(this, [this](Ref<Object>) { isTakenUp = true; });
}

void TakeUpSound::frame() {
    if (std::exchange(isTakenUp, false) && frameOfLastSound() != frameCount()) play(sound, {.overlaps = true});
}
