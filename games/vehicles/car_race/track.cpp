#include "games/vehicles/car_race/track.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

void TrackItem::contactBegan(Collider& other) {
    if (auto car = other.get<RaceCar>()) hit(*car);
}

void TrackItem::leaveRoad() { get<Collider>()->setOn(false); }

void Collectable::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    auto& race = *Race::instance;
    play(race.coinCollect, {.overlaps = true});
    isFuel ? race.refuel() : race.updateCoin();
    auto goal = isFuel ? car.object().child("Tail") : Ref<Object>(race.tower);
    object().setParent(goal);
    moveLocal(this, isFuel ? Vec2{} : race.tower->top(), 0.45f);
    scaleTo(this, 0.5f, 0.45f).then([this] { destroy(); });
}

void RoadBox::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    car.driver->play("drive_giggle");
    play(Race::instance->boxAudio, {.overlaps = true});
    turnBy(this, -720, 2);
    jump(this, {position().x + randomFloat(20, 25), -6}, 3, randomInt(2, 5), 2).ease(Ease::linear).then([this] { destroy(); });
}

void CheeringFans::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    play(cheer, {.overlaps = true});
    auto& race = *Race::instance;
    auto rider = race.convoy->take(object().getBelow<Figure>()->figureName());
    race.tower->treat(rider, "drive_eat");
    copyAt(objectTemplate("core/effects/puff"), object().child(0)->position() + Vec2{0, 1});
    for (auto& one : object().children()) one->hide();
    car.leap();
}

void CookieRamp::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    play(AudioClip("slide-whistle-up"), {.overlaps = true});
    car.leapThroughFinish();
    after(1, [this] {
        copyAt(objectTemplate("core/effects/puff"), position() - Vec2{0, 1.5f});
        object().hide();
    });
}

void Lift::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    play(AudioClip("slide-whistle-up"), {.overlaps = true});
    car.floatAlong(balloons);
    object().hide();
}

void GiantCookie::hit(RaceCar& car) {
    if (car.isAiCar) return;
    leaveRoad();
    play(AudioClip("munch"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), position());
    car.grow();
    object().hide();
}

void HoleOnRoad::started() { get<Sprite>()->picture = randomOf(holeImages); }

void HoleOnRoad::hit(RaceCar& car) {
    if (car.isGiant) return;
    car.stumble();
    if (car.isAiCar) {
        car.aiCarSpeed = 0;
        return;
    }
    leaveRoad();
    auto& race = *Race::instance;
    race.speed = 0;
    shake(mainCamera(), {0.05f, 0.05f}, 0.2f);
    play(race.carStop, {.overlaps = true});
}

}  // namespace car_race
