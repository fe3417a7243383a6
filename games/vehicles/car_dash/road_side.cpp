#include "games/vehicles/car_dash/road_side.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/device/vibration.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void RoadSide::contactBegan(Collider& other) {
    if (auto car = other.object().getAbove<CarControllerHillClimbing>(); car && car->body) meet(*car);
}

void SkyStars::meet(CarControllerHillClimbing&) {
    play(audio, {.overlaps = true});
    vibrate(0.03f, 0.4f);
    copyAt(objectTemplate("core/effects/pop"), position());
    SceneManagerCarDash::instance->collectStar();
    hide();
}

void GiftBoxCarDash::meet(CarControllerHillClimbing& car) {
    get<Collider>()->setOn(false);
    play(SceneManagerCarDash::instance->giftSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 0.6f});
    car.PlayExpression(EExpressions::LAUGHING);
    scaleTo(this, 0, 0.4f).ease(Ease::backIn).then([this] { destroy(); });
}

void FloatObjects::meet(CarControllerHillClimbing& car) {
    constexpr float lift = 9, ahead = 4, seconds = 1.6f;
    get<Collider>()->setOn(false);
    get<Body>()->speed = {car.body->speed.x + ahead, lift};
    get<Body>()->spin = -400;
    play(randomOf(SceneManagerCarDash::instance->soundsObstacles), {.overlaps = true});
    scaleTo(this, 0.15f, seconds).then([this] { destroy(); });
}

void WaterSplashCarDash::meet(CarControllerHillClimbing& car) {
    constexpr float fast = 2;
    if (std::abs(car.body->speed.x) < fast) return;
    play(SceneManagerCarDash::instance->splashSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/splash"), position());
}

void BumpyStoneCarDash::meet(CarControllerHillClimbing& car) {
    constexpr float fast = 2;
    if (std::abs(car.body->speed.x) > fast) car.PlayExpression(EExpressions::CROSSING_BUMPS, 2);
}

void BoosterCarDash::meet(CarControllerHillClimbing& car) {
    if (car.body->speed.x > 0) car.boost();
}

void FriendCarDash::pressed() {
    auto friendly = object().getBelow<Animator>();
    if (friendly->state() == "happy") return;
    friendly->play("happy");
    play(cheer, {.overlaps = true});
}

void EndPointCarDash::meet(CarControllerHillClimbing& car) {
    get<Collider>()->setOn(false);
    car.OnVictoryPointReach();
    HillClimbingController::instance->finish();
}

}  // namespace car_dash
