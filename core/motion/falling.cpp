/*
 * One component turns its object frame by frame; the other drops copies of a template from a
 * routine that waits `interval` seconds between them. They meet in drop(), which gives a copy that
 * can turn a speed of its own.
 */
#include "core/motion/falling.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/move_object.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

void RotateObject::pressed() {
    if (!singleRotate) return;
    isOnItsWay = true;
    if (auto source = get<AudioSource>(); source && !source->isPlaying()) source->play();
}

void RotateObject::frame() {
    // A little under 360, so that a sum of fractions that comes out slightly low still ends the
    // turn.
    constexpr float wholeTurn = 359.9f, fastestSingleTurn = 10;
    if (GameManager::instance->worldLock || (singleRotate && !isOnItsWay)) return;
    // A single turn at speed 25 is held to 10 a frame and takes 36 frames.
    angle += singleRotate ? std::clamp(speed, -fastestSingleTurn, fastestSingleTurn) : speed;
    if (singleRotate && std::abs(angle) >= wholeTurn) {
        angle = 0;
        isOnItsWay = false;
    }
    object().setLocalTurn(angle);
}

void FallingObjects::started() {
    if (selfStopTime <= 0) return;
    begin();
    after(selfStopTime, &FallingObjects::stop);
}

void FallingObjects::begin() {
    // A second routine beside the first would double the rate.
    if (!falling.isRunning()) falling = run(fall());
}

Routine FallingObjects::fall() {
    while (true) {
        drop();
        co_await seconds(interval);
    }
}

void FallingObjects::drop() {
    auto thing = copyAt(thingTemplate, {randomFloat(maxLeft, maxRight), startPositionY}, this);
    auto picture = thing->getBelow<Sprite>();
    picture->picture = randomOf(pictures);
    picture->order = order;
    auto mover = thing->get<MoveObject>();
    mover->newPosition = {randomFloat(maxLeft, maxRight), endPositionY};
    mover->speed = randomFloat(2, 4.5f);
    if (auto turning = thing->get<RotateObject>()) turning->speed = randomFloat(0.7f, 2.5f);
}
