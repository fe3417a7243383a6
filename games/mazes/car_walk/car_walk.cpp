#include "games/mazes/car_walk/car_walk.h"

#include "core/effects/passing_stars.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace car_walk {

void SceneManagerCarWalk::started() {
    SoundManager::instance->stopBgMusic();
    enterGame();
    constexpr float wide = 18, nearer = 4.2f;
    if (mainCamera()->view().size().x > wide) mainCamera()->size = nearer;
    instantiateCharacter();
    run(startCameraFollow());
}

void SceneManagerCarWalk::caughtUp() { SoundManager::instance->playBackgroundMusic(bgSound, true); }

/// At the wheel it is only seen to be glad.
void SceneManagerCarWalk::animateTuvo(Movement movement) {
    if (movement == CORRECT) tuvoAnimator->play("Correct");
}

/// Another light lies over each part of a road.
void SceneManagerCarWalk::setOut(float delay) {
    constexpr float length = 54;
    for (auto& road : findAll<Journey>()) road->getOn((tuvoCharacter->position().x - road->position().x) / length);
    play(carStart, {.delay = delay});
    play(carRunning, {.loops = true, .delay = delay + 1});
}

void SceneManagerCarWalk::halt() { hush(carRunning); }

void SceneManagerCarWalk::flowDown(Ref<Object> waterfall, Vec2 target) {
    move(waterfall->child("Raft"), target, rideTime).after(rideDelay);
    WalkGameManager::flowDown(waterfall, target);
}

/// Nearer to him and to those who have waited at his house.
void SceneManagerCarWalk::onGameEnd() {
    constexpr float nearer = 0.8f;
    constexpr Vec2 amongFriends{1.1f, 1.6f};
    waitToFollow = true;
    scaleTo(camera(), nearer, 1.2f).ease(Ease::sineInOut);
    move(camera(), tuvoCharacter->position() + amongFriends, 1.2f).ease(Ease::sineInOut);
    run(firework());
    WalkGameManager::onGameEnd();
}

/// Of the stars that the child has caught on the way. They rise on both sides of him, not before his face.
Routine SceneManagerCarWalk::firework() {
    constexpr float rise = 0.5f;
    int stars = std::clamp(get<PassingStars>()->caught, 3, 9);
    for (int i = 0; i < stars; i++) {
        float side = i % 2 == 0 ? randomFloat(-4.6f, -3) : randomFloat(1, 4.4f);
        Vec2 place = camera()->position() + Vec2{side, randomFloat(1.8f, 3)};
        auto star = copyAt(rocket, {place.x, tuvoCharacter->position().y});
        play(rocketSound, {.overlaps = true});
        move(star, place, rise).ease(Ease::quadOut).then([star] {
            copyAt(objectTemplate("core/effects/success"), star->position());
            star->destroy();
        });
        co_await seconds(0.3f);
    }
}

}  // namespace car_walk
