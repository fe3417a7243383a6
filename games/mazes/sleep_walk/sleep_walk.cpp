#include "games/mazes/sleep_walk/sleep_walk.h"

#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"

namespace sleep_walk {

constexpr Vec2 middleOfCloud{1.7f, 1.95f};  // of a thought, as it lies on its object

void SleepWalkGame::started() {
    beginGame();
    openFirstRoad();
    play(snoringSound, {.loops = true, .overlaps = true});
    run(startCameraFollow());
}

void SleepWalkGame::act(Movement movement) {
    constexpr std::array names{"stand_asleep", "sleepwalk", "hit", "arrive_asleep", "ride_down"};
    walkerAnimator->play(names.at(static_cast<size_t>(movement)));
}

void SleepWalkGame::setOut(float delay) {
    if (!std::exchange(isOnTheWay, true)) play(walkEffectSound, {.delay = delay});
}

/// Nobody is woken: the night ends without confetti.
void SleepWalkGame::onGameEnd() {
    gameOver(run(goToBed()));
    if (auto confetti = findObject("Confetti")) confetti->destroy();
}

Routine SleepWalkGame::goToBed() {
    isCameraStill = true;
    move(camera(), {bed->position().x - 1, camera()->position().y}, 1.5f).ease(Ease::sineInOut);
    scaleTo(walker, walker->localScale() * 0.8f, 1.5f);
    co_await jump(walker, bed->position() + Vec2{0, 0.5f}, 1.2f, 2, 1.5f);
    walker->hide();
    for (Object* thing : bed->children()) thing->show();
    endCircle->setPosition(bed->position() + Vec2{0.15f, 2.65f});  // his face on the pillow
    co_await seconds(0.5f);
    hush(snoringSound);
}

// ---- Dreams

void TuvoDream::dreamOf(const Picture& missing) {
    constexpr float size = 1.35f;
    showWhole(dream, missing ? missing : randomOf(dreams), size, middleOfCloud);
}

void TuvoDream::frame() {
    Picture now = WalkGameManager::instance->level->missing();
    if (isGone || now == std::exchange(lastMissing, now)) return;
    dreamOf(now);
    if (!motion::isAnyRunning(this)) punchScale(this, {0.12f, 0.12f}, 0.4f);
}

void TuvoDream::pressed() {
    if (std::exchange(isGone, true)) return;
    play(burst, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), dream->object().position());
    object().setLocalScale(0);
    after(0.8f, [this] {
        isGone = false;
        dreamOf(WalkGameManager::instance->level->missing());
        scaleTo(this, 1, 0.5f).ease(Ease::backOut);
    });
}

void FallingWater::started() {
    top = object().children().front()->localPosition();
    bottom = object().children().back()->localPosition().y;
}

void FallingWater::frame() {
    for (Object* picture : object().children()) {
        picture->setLocalPosition(picture->localPosition() - Vec2{0, speed * frameSeconds()});
        if (picture->localPosition().y < bottom) picture->setLocalPosition(top);
    }
}

}  // namespace sleep_walk
