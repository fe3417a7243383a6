/*
 * The meet methods run when the car comes to a thing, and there the thing plays sounds, shows
 * effects, changes the driver's face or acts on the car. Some things are used up and hide, are
 * destroyed or call leaveRoad; others, such as Puddle, can answer again. RollerCoaster also works
 * from frame to frame: meet takes a rider, frame moves it round the ring, and letGo gives it back.
 */
#include "games/vehicles/car_dash/road_side.h"

#include <numbers>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/device/vibration.h"
#include "games/vehicles/car_dash/car_dash.h"

namespace car_dash {

void Star::meet(Car&) {
    play(audio, {.overlaps = true});
    vibrate(0.03f, 0.4f);
    copyAt(objectTemplate("core/effects/pop"), position());
    CarDashGame::instance->collectStar();
    hide();
}

void GiftBox::meet(Car& car) {
    // Shrinking takes 0.4 seconds, so the box leaves the road first and is destroyed only once it
    // has shrunk away.
    leaveRoad();
    play(CarDashGame::instance->giftSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 0.6f});
    car.playExpression(Expression::laughing);
    scaleTo(this, 0, 0.4f).ease(Ease::backIn).then([this] { destroy(); });
}

void LooseThing::meet(Car& car) {
    constexpr float lift = 9, ahead = 4, patience = 4;
    auto body = get<Body>();
    // Only the first knock counts: on a later touch the exchange gives back false and nothing more
    // happens.
    if (!std::exchange(body->meetsBodies, false)) return;
    object().setParent(object().getAbove<Road>());  // its piece of the road is put away while it still bounces
    // It flies ahead of the car: hit at speed 10, it goes on at 14.
    body->speed = {car.body->speed.x + ahead, lift};
    body->spin = -400;
    play(randomOf(CarDashGame::instance->knockSounds), {.overlaps = true});
    after(patience, [this] {
        if (!mainCamera()->view().holds(position())) destroy();
    });
}

void Puddle::meet(Car& car) {
    constexpr float fast = 2;
    if (std::abs(car.body->speed.x) < fast) return;
    play(CarDashGame::instance->splashSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/splash"), position());
}

void BumpyStone::meet(Car& car) {
    constexpr float fast = 2;
    if (std::abs(car.body->speed.x) > fast) car.playExpression(Expression::crossingBumps, 2);
}

void Booster::meet(Car& car) {
    if (car.body->speed.x > 0) car.boost();
}

void RoadSwitch::meet(Car&) {
    get<Animator>()->play("on");
    if (colliderOn) colliderOn->setOn(true);
    if (colliderOff) colliderOff->setOn(false);
    if (animatorOn) animatorOn->play("on");
    if (animatorOff) animatorOff->play("off");
}

void RoadPosts::meet(Car&) {
    constexpr float patience = 1.5f;
    after(patience, [this] {
        // In these 1.5 seconds a RoadSwitch may have turned the collider off, and then there is
        // nothing left to open.
        if (!get<Collider>()->isOn()) return;
        leaveRoad();
        get<Animator>()->play("off");
    });
}

void RollerCoaster::meet(Car& car) {
    // One rider at a time, and none that is held or not moving forward.
    if (rider || car.isHeld || car.body->speed.x <= 0) return;
    rider = &car;
    rider->isCarried = true;
    speed = car.body->speed.x;
    degrees = 0;
    gap = car.position() - way();
    car.playExpression(Expression::ferrisWheelStunned, 3);
}

void RollerCoaster::frame() {
    constexpr float slowest = 11, push = 25, uphill = 0.3f, settled = 50, round = 360;
    if (!rider) return;
    if (rider->isHeld || degrees >= round) return letGo();
    if (speed < slowest) speed += push * frameLength;
    Vec2 along = turned({1, 0}, degrees);
    // At the bottom along.x is 1 and the pace is the full speed; at the top it is -1 and the pace
    // is 0.7 of it.
    float pace = speed * (1 - uphill * (1 - along.x) / 2);
    // Way over radius is the angle in radians, turned into degrees. The cap at 360 ends the round
    // at the bottom, and the next frame lets the car go.
    degrees = std::min(round, degrees + pace * frameLength / radius * 180 / std::numbers::pi_v<float>);
    // The gap keeps the car from jumping onto the ring: half of it is left at 25 degrees, none
    // from 50 on.
    rider->place(way() + gap * std::max(0.f, 1 - degrees / settled), degrees, along * pace);
}

/// Where the foot of the car is: its wheels touch the ring before and behind it, so it stands a little off.
Vec2 RollerCoaster::way() const {
    constexpr float off = 0.25f;
    return position() + turned({0, off - radius}, degrees);
}

void RollerCoaster::letGo() {
    rider->isCarried = false;
    rider = nullptr;
    leaveRoad();
}

void Friend::rejoice() {
    auto friendly = object().getBelow<Animator>();
    // Finish calls this every 1.2 seconds, so whoever is still happy neither starts over nor
    // cheers again.
    if (friendly->state() == "happy") return;
    friendly->play("happy");
    if (cheer) play(cheer, {.overlaps = true});
}

void Finish::meet(Car& car) {
    constexpr float again = 1.2f, nearer = 1.4f;
    leaveRoad();
    for (auto& one : object().parent()->allBelow<Spectator>()) scaleTo(one, one->object().localScale() * nearer, 0.8f);
    every(0, again, [this, driver = car.mood] {
        for (auto& one : object().parent()->allBelow<Friend>()) one->rejoice();
        driver->playExpression(Expression::laughing);
    });
    car.arrive();
    DrivingControls::instance->finish();
}

}  // namespace car_dash
