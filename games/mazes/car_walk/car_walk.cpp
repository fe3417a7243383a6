#include "games/mazes/car_walk/car_walk.h"

#include "core/sound_manager/sound_manager.h"

namespace car_walk {

void SceneManagerCarWalk::started() {
    SoundManager::instance->StopBgMusic();
    enterGame();
    InstantiateCharacter();
    run(StartCameraFollow());
}

void SceneManagerCarWalk::caughtUp() { SoundManager::instance->PlayBackgroundMusic(bgSound, true); }

/// At the wheel it is only seen to be glad.
void SceneManagerCarWalk::AnimateTuvo(Movement movement) {
    if (movement == CORRECT) tuvoAnimator->play("Correct");
}

void SceneManagerCarWalk::setOut(float delay) {
    play(carStart, {.delay = delay});
    play(carrunning, {.loops = true, .delay = delay + 1});
}

void SceneManagerCarWalk::halt() { hush(carrunning); }

void SceneManagerCarWalk::flowDown(Ref<Object> waterfall, Vec2 target) {
    move(waterfall->child("Raft"), target, 3).after(0.5f);
    WalkGameManager::flowDown(waterfall, target);
}

}  // namespace car_walk
