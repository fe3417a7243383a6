#include "games/music/musical_tap/musical_tap.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace musical_tap {

void MusicalTapGame::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->stopMusic();
    after(2, &MusicalTapGame::playTutorial);
}

void MusicalTapGame::playTutorial() {
    if (!offTutorial && !selectedInstrument) tutorial->show();
}

Routine MusicalTapGame::doRockAnim() {
    if (!std::exchange(canTapOnRock, false)) co_return;
    shuffle(rocks);
    for (size_t i = 0; i < rocks.size(); i++) {
        rocks[i]->glow();
        run(resetRock(rocks[i]));
        if (rockTapSound) play(rockTapSound, {.overlaps = true});
        co_await seconds(randomFloat(0.1f, 0.3f));
    }
    canTapOnRock = true;
}

Routine MusicalTapGame::resetRock(Ref<SingingRock> rock) {
    co_await seconds(0.3f);
    rock->rest();
}

}  // namespace musical_tap
