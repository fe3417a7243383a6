#include "games/mazes/sleep_walk/sleep_walk.h"

#include "core/sound_manager/sound_manager.h"

namespace sleep_walk {

void SleepWalkSceneManager::started() {
    enterGame();
    InstantiateCharacter();
    play(snoringSound, {.loops = true, .overlaps = true});
    run(StartCameraFollow());
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
}

void SleepWalkSceneManager::AnimateTuvo(Movement movement) {
    constexpr std::array names{"Idle", "Walk", "Obstacle", "Correct", "Falling"};
    tuvoAnimator->play(names.at(movement));
}

void SleepWalkSceneManager::setOut(float delay) {
    bool isFirstStep = !levelChanged && !isOnTheWay;
    isOnTheWay = true;
    if (isFirstStep) play(walkEffectSound, {.delay = delay});
}

void SleepWalkSceneManager::OnGameEnd() {
    WalkGameManager::OnGameEnd();
    after(1.5f, [this] { hush(snoringSound); });
}

void SleepWalk_ParallaxWave::started() {
    for (Object* child : object().children()) childs.push_back(child);
    topPos = childs.front()->localPosition();
    bottomPos = childs.back()->localPosition();
}

void SleepWalk_ParallaxWave::frame() {
    if (dirY == 0) return;
    for (auto& child : childs) {
        Vec2 up = turned({0, 1}, child->localTurn());
        child->setLocalPosition(child->localPosition() + up * (speedY * dirY * frameSeconds()));
        if (child->localPosition().y < bottomPos.y) child->setLocalPosition(topPos);
    }
}

}  // namespace sleep_walk
