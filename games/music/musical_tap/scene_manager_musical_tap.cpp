/*
 * Starts the scene without background music, offers the tutorial after two seconds, and runs the
 * rocks' shared animation. The flag canTapOnRock lets one animation run at a time: it is taken at
 * the beginning and given back after the last rock's pause.
 */
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/scene_manager_musical_tap.h"

namespace musical_tap {

void SceneManagerMusicalTap::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->stopBgMusic();
    after(2, &SceneManagerMusicalTap::playTutorial);
}

void SceneManagerMusicalTap::playTutorial() {
    if (!offTutorial && !selectedInstrument) tutorial->show();
}

Routine SceneManagerMusicalTap::doRockAnim() {
    // Reads and clears the flag in one step, so a tap during the animation ends here, before the
    // rocks are shuffled again.
    if (!std::exchange(canTapOnRock, false)) co_return;
    shuffle(allRocks);
    for (size_t i = 0; i < allRocks.size(); i++) {
        allRocks[i]->glow();
        // Runs beside the loop, so the 0.3 seconds of glowing do not delay the next rock.
        run(resetRock(allRocks[i]));
        if (rockTapSound) play(rockTapSound, {.overlaps = true});
        co_await seconds(randomFloat(0.1f, 0.3f));
    }
    canTapOnRock = true;
}

Routine SceneManagerMusicalTap::resetRock(Ref<SingingRock> rock) {
    co_await seconds(0.3f);
    rock->rest();
}

}  // namespace musical_tap
