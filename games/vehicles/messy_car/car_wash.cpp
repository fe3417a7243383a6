/*
 * Washes a car in three routines that washCar() awaits in turn: soap, water, air. Their main
 * stretches are measured by `passed`, which frame() counts up, three times as fast while help()
 * finds a finger on the car; the waits with seconds() keep their length. `touch` tells help() what
 * a finger leaves: foam at first, until rinse() and dry() change it. The order matters, as the
 * mess is taken away while foam lies on the car, and the foam while the water runs.
 */
#include "games/vehicles/messy_car/car_wash.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

Routine CarWash::washCar() {
    every(1, 0.8f, &CarWash::letBubbleRise);
    // frame() does nothing without this flag, so `passed` would stand still and the loops of the
    // three steps would not end.
    While washing(isWashing);
    co_await brush();
    co_await rinse();
    co_await dry();
    stopCalls(&CarWash::letBubbleRise);
    washing.end();
    // driveOff() is set going first, and its run is what gameOver() gets.
    MessyCarGame::instance->gameOver(run(driveOff()));
}

/// There with soap, and back again.
Routine CarWash::brush() {
    scrubber->show();
    While soaping(isSoaping);
    play(soapSound, {.loops = true});
    feel("drive_giggle");
    float start = scrubber->localPosition().x, end = start + 20;
    // Ten seconds at 2 a second make the 20 up to `end`, and eight at 2.5 bring the brush back.
    // With a finger on the car throughout, the ten become about 3.3.
    for (passed = 0; passed < 10; co_await nextFrame()) scrubber->setLocalPosition({start + 2 * passed, 0});

    // From here on soapCar() rests, so the way back lays no more foam.
    soaping.end();
    drops->show();
    for (passed = 0; passed < 8; co_await nextFrame()) scrubber->setLocalPosition({end - 2.5f * passed, 0});
    moveBy(scrubber, {-5, 0}, 2).ease(Ease::linear).then([this] { hush(soapSound); });
    removeMess();
}

Routine CarWash::rinse() {
    pipe->show();
    moveBy(pipe, {0, -3.6f}, 1.8f).ease(Ease::linear);
    co_await seconds(2);

    curtain->show();
    // dry() later sets this scale by hand, so the growing must be over by then. Even with help
    // throughout it is: 2 seconds here, 4 / 3 in the counted wait and 2 in dry() make 5.3, more
    // than the 5 it takes.
    scaleTo(curtain, 1, 5).ease(Ease::linear);
    fade(curtain->get<Sprite>(), 1, 5).ease(Ease::linear);
    play(waterSound, {.loops = true});
    feel("drive_shiver");
    touch = objectTemplate("core/effects/splash");
    co_await seconds(2);
    removeFoam();
    passed = 0;
    co_await until([this] { return passed >= 4; });

    hush(waterSound);
    for (auto& jet : pipe->allBelow<Particles>()) jet->stop();
    moveBy(pipe, {0, 4}, 2).after(1).ease(Ease::linear);
}

Routine CarWash::dry() {
    dryer->show();
    moveBy(dryer, {-8, 2}, 3).ease(Ease::linear);
    co_await seconds(2);

    dryer->getBelow<Animator>()->play("blow");
    air->play();
    play(dryerSound, {.loops = true, .delay = 1});
    feel("drive_happy");
    touch = objectTemplate("core/effects/spark");
    for (passed = 0; passed < 10; co_await nextFrame()) {
        // Full until 3, half at 5.5 and gone at 8, which leaves 2 for blowing alone.
        float water = 1 - std::clamp((passed - 3) / 5, 0.f, 1.f);  // it is gone before the car is dry
        curtain->setLocalScale(water);
        curtain->get<Sprite>()->colour.a = water;
    }

    hush(dryerSound);
    drops->hide();
    air->stop();
    dryer->getBelow<Animator>()->play("still");
    moveBy(dryer, {14, 0}, 3).ease(Ease::linear).then([this] { dryer->hide(); });
}

Routine CarWash::driveOff() {
    auto car = MessyCarGame::instance->car;
    play(shineSound);
    copyAt(objectTemplate("core/effects/success"), car->position() + Vec2{0, 1.5f});
    feel("drive_happy");
    MessyCarGame::instance->welcomeCleanCar();
    co_await seconds(3);

    car->isFollowed = false;
    AudioClip motor = MessyCarGame::instance->motorSound;
    play(motor, {.loops = true});
    co_await moveBy(car, {30, 0}, 2).ease(Ease::linear);
    hush(motor);
}

void CarWash::frame() {
    constexpr float withHelp = 3;
    if (!isWashing) return;
    if (isSoaping) soapCar();
    // Comes before the counting, since help() decides anew in each frame whether the time runs
    // faster.
    help();
    passed += frameLength * (isHelped ? withHelp : 1);
}

void CarWash::help() {
    constexpr float pause = 0.12f;
    isHelped = false;
    nextTouch -= frameLength;
    for (auto& finger : fingers()) {
        auto parts = collidersAt(finger.position());
        if (finger.isGone || std::ranges::none_of(parts, [](auto& part) { return part->object().tag == "car"; })) continue;
        isHelped = wasHelped = true;
        // A finger speeds things up in each frame, but leaves something only about every 0.12
        // seconds. The pause is set after the loop, so that several fingers can leave something in
        // the same frame.
        if (nextTouch > 0) continue;
        if (touch)
            copyAt(touch, finger.position())->setLocalScale(0.6f);
        else
            for (int i = 0; i < 3; i++) addFoam(finger.position() + Vec2{randomFloat(-0.5f, 0.5f), randomFloat(-0.5f, 0.5f)});
    }
    if (nextTouch <= 0) nextTouch = pause;
}

void CarWash::addFoam(Vec2 place) {
    auto bubble = copyAt(soapBubble, place, foam);
    bubble->setLocalScale(randomFloat(0.2f, 0.6f));
    shiftOrder(bubble, topBubble++);
}

/// Wherever the brush touches the car.
void CarWash::soapCar() {
    for (int row = -5; row < 5; row++) {
        Vec2 place = scrubber->position() + Vec2{0, static_cast<float>(row) + randomFloat(-1, 1)};
        // Where parts of the car lie over each other, each of them adds a bubble.
        for (auto& part : collidersAt(place))
            if (part->object().tag == "car") addFoam(place);
    }
}

/// For the child to pop while it waits.
void CarWash::letBubbleRise() {
    Vec2 place = MessyCarGame::instance->car->position() + Vec2{randomFloat(-3, 3), randomFloat(0.5f, 2)};
    copyAt(objectTemplate("core/effects/soap_bubble"), place);
}

void CarWash::removeMess() {
    auto& game = *MessyCarGame::instance;
    auto& car = *game.car;
    for (auto& part : {car.body, car.wheel1, car.wheel2, car.face}) Car::clean(part);
    // MessMaker::markFloor() puts its marks into this object, so no mess may be made from here on.
    game.floor->destroy();
}

void CarWash::removeFoam() {
    for (Object* bubble : foam->children()) {
        // The callback comes seconds later, so it holds a Ref instead of the loop's raw pointer.
        // Until then the bubble stays in the foam, and the list does not change under the loop.
        fade(bubble->get<Sprite>(), 0, randomFloat(2, 4)).then([bubble = Ref<Object>(bubble)] { bubble->destroy(); });
        moveBy(bubble, {0, -randomFloat(0.5f, 1)}, 4);
    }
}

void CarWash::feel(const std::string& feeling) { MessyCarGame::instance->car->driver->play(feeling); }

}  // namespace messy_car
