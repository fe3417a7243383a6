#include "games/vehicles/car_race/track.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

void Collectable::meet(RaceCar& car) {
    if (car.drivesItself) return;
    leaveRoad();
    auto& race = *Race::instance;
    play(race.cookieSound, {.overlaps = true});
    isFuel ? race.refuel() : race.countCookie();
    auto goal = isFuel ? race.gauge : race.cookieSign;
    object().setParent(goal);
    moveLocal(this, {}, 0.45f);
    scaleTo(this, 0.5f, 0.45f).then([this] { destroy(); });
}

void RoadBox::meet(RaceCar& car) {
    if (car.drivesItself) return;
    leaveRoad();
    car.driver->play("drive_giggle");
    play(Race::instance->knockSound, {.overlaps = true});
    turnBy(this, -720, 2);
    jump(this, {position().x + randomFloat(20, 25), -6}, 3, randomInt(2, 5), 2).ease(Ease::linear).then([this] { destroy(); });
}

void CheeringFans::meet(RaceCar& car) {
    jumping = object().allBelow<Animator>();
    if (!car.drivesItself) play(cheer, {.overlaps = true});
}

void CheeringFans::frame() {
    for (auto& fan : jumping)
        if (fan->state() == "idle") fan->play("happy");
}

void HoleOnRoad::started() { get<Sprite>()->picture = randomOf(holePictures); }

void HoleOnRoad::meet(RaceCar& car) {
    car.stumble();
    if (car.drivesItself) {
        car.speed = 0;
        return;
    }
    leaveRoad();
    auto& race = *Race::instance;
    race.speed = 0;
    shake(mainCamera(), {0.05f, 0.05f}, 0.2f);
    play(race.holeSound, {.overlaps = true});
}

}  // namespace car_race
