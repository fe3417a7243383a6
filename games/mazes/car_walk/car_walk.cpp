#include "games/mazes/car_walk/car_walk.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"

namespace car_walk {

void CarWalkGame::started() {
    beginGame();
    SoundManager::instance->stopMusic();
    openFirstRoad();
    constexpr Vec2 aroundHouse{-2.2f, 0};  // so that a tablet shows the whole car and who waves to it
    if (!isLongScreen()) camera()->setPosition(camera()->position() + aroundHouse);
    run(startCameraFollow());
}

void CarWalkGame::caughtUp() { SoundManager::instance->playMusic(drivingMusic, true); }

/// At the wheel it is only seen to be glad.
void CarWalkGame::act(Movement movement) {
    if (movement == Movement::correct) walkerAnimator->play("arrive");
}

void CarWalkGame::setOut(float delay) {
    play(carStart, {.delay = delay});
    play(carRunning, {.loops = true, .delay = delay + 1});
}

void CarWalkGame::halt() { hush(carRunning); }

void CarWalkGame::flowDown(Ref<Object> waterfall, Vec2 target) {
    move(waterfall->child("Raft"), target, rideTime).after(rideDelay);
    WalkGameManager::flowDown(waterfall, target);
}

/// Nearer to him and to those who have waited at his house.
void CarWalkGame::onGameEnd() {
    constexpr float nearer = 0.8f;
    constexpr Vec2 amongFriends{1.1f, 1.6f}, hisFace{0, 2.6f};
    isCameraStill = true;
    scaleTo(camera(), nearer, 1.2f).ease(Ease::sineInOut);
    move(camera(), walker->position() + amongFriends, 1.2f).ease(Ease::sineInOut);
    endCircle->setLocalPosition((hisFace - amongFriends) / nearer);
    WalkGameManager::onGameEnd();
}

}  // namespace car_walk
