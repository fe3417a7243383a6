/*
 * Prepares the scene, stops its background music and shows the tutorial after two seconds unless
 * it is off or an instrument is selected. DoRockAnim() lights the rocks in random order, with
 * ResetRock() putting each one out in a routine of its own.
 */
#include "games/music/musical_tap/scene_manager_vuv_musical.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace musical_tap {

void SceneManagerVuvMusical::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->StopBgMusic();
    after(2, &SceneManagerVuvMusical::PlayTutorial);
}

void SceneManagerVuvMusical::PlayTutorial() {
    if (!offTutorial && !selectedInstrument) tutorial->show();
}

Routine SceneManagerVuvMusical::DoRockAnim() {
    // A call during a running animation finds false and leaves at once; the flag returns only at
    // the end of the loop.
    if (!std::exchange(canTapOnRock, false)) co_return;
    shuffle(allRocks);
    for (size_t i = 0; i < allRocks.size(); i++) {
        allRocks[i]->glow();
        run(ResetRock(allRocks[i]));
        if (rockTapSound) play(rockTapSound, {.overlaps = true});
        // The pause can be shorter than the 0.3 seconds of glowing, so several rocks may be lit
        // together.
        co_await seconds(randomFloat(0.1f, 0.3f));
    }
    canTapOnRock = true;
}

Routine SceneManagerVuvMusical::ResetRock(Ref<RockTap> rock) {
    co_await seconds(0.3f);
    rock->rest();
}

}  // namespace musical_tap
