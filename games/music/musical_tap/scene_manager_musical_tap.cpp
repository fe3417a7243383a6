#include "games/music/musical_tap/scene_manager_musical_tap.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace musical_tap {

void SceneManagerMusicalTap::started() {
    enterGame();
    letEachFingerHold();
    SoundManager::instance->stopBgMusic();
    after(2, &SceneManagerMusicalTap::playTutorial);
}

void SceneManagerMusicalTap::frame() {
    constexpr float wholeEvening = 40;
    auto newFingers = std::ranges::count_if(playingFingers(), &Finger::isNew);
    if (!newFingers) return;
    touches += static_cast<int>(newFingers);
    Journey::getAllOn(static_cast<float>(touches) / wholeEvening);
}

void SceneManagerMusicalTap::playTutorial() {
    if (!offTutorial && !selectedInstrument) tutorial->show();
}

Routine SceneManagerMusicalTap::doRockAnim() {
    if (!std::exchange(canTapOnRock, false)) co_return;
    shuffle(allRocks);
    for (size_t i = 0; i < allRocks.size(); i++) {
        allRocks[i]->glow();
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
