#include "games/vehicles/messy_car/car_wash.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

Routine CarWash::automaticCarWash() {
    every(1, 0.8f, &CarWash::letBubbleRise);
    isWashing = true;
    co_await brush();
    co_await rinse();
    co_await dry();
    stopCalls(&CarWash::letBubbleRise);
    isWashing = false;
    co_await driveOff();
    MessyCarManager::instance->onGameEnd();
}

/// There with soap, and back again.
Routine CarWash::brush() {
    pompom->show();
    applySoap = true;
    take(sponge, {});
    play(soapAudio, {.loops = true});
    feel("drive_giggle");
    float start = pompom->localPosition().x, end = start + 20;
    for (passed = 0; passed < 10; co_await nextFrame()) pompom->setLocalPosition({start + 2 * passed, 0});

    applySoap = false;
    waterDroplet->show();
    for (passed = 0; passed < 8; co_await nextFrame()) pompom->setLocalPosition({end - 2.5f * passed, 0});
    moveBy(pompom, {-5, 0}, 2).ease(Ease::linear).then([this] { hush(soapAudio); });
    removeMess();
}

Routine CarWash::rinse() {
    take(shower, {0, 1});
    waterHose->show();
    moveBy(waterHose, {0, -3.6f}, 1.3f).ease(Ease::linear);
    co_await seconds(1.4f);

    waterBillow->show();
    scaleTo(waterBillow, 1, 3).ease(Ease::linear);
    fade(waterBillow->get<Sprite>(), 1, 3).ease(Ease::linear);
    play(waterHoseAudio, {.loops = true});
    feel("drive_shiver");
    touch = objectTemplate("core/effects/splash");
    co_await seconds(1);
    removeFoam();
    passed = 0;
    co_await until([this] { return passed >= 6; });

    hush(waterHoseAudio);
    for (auto& jet : waterHose->allBelow<Particles>()) jet->stop();
    moveBy(waterHose, {0, 4}, 2).after(1).ease(Ease::linear);
    scaleTo(waterBillow, 0, 3).after(2).ease(Ease::linear);
    fade(waterBillow->get<Sprite>(), 0, 3).after(2).ease(Ease::linear);
}

Routine CarWash::dry() {
    tool->hide();
    tool = nullptr;
    autoDryer->show();
    moveBy(autoDryer, {-8, 2}, 1.8f).ease(Ease::sineOut);
    co_await seconds(1.2f);

    take(autoDryer, {2.8f, 0.2f});
    autoDryer->getBelow<Animator>()->play("blow");
    dryAirParticle->play();
    play(dryerAudio, {.loops = true, .delay = 1});
    feel("drive_happy");
    touch = objectTemplate("core/effects/spark");
    passed = 0;
    co_await until([this] { return passed >= 10; });

    tool = nullptr;
    hush(dryerAudio);
    waterDroplet->hide();
    dryAirParticle->stop();
    autoDryer->getBelow<Animator>()->play("still");
    moveBy(autoDryer, {14, 0}, 3).ease(Ease::linear).then([this] { autoDryer->hide(); });
}

Routine CarWash::driveOff() {
    auto car = MessyCarManager::instance->selectedCar;
    play(shineAudio);
    copyAt(objectTemplate("core/effects/success"), car->position() + Vec2{0, 1.5f});
    feel("drive_happy");
    MessyCarManager::instance->welcomeCleanCar();
    co_await seconds(2);

    car->followCam = false;
    AudioClip motor = MessyCarManager::instance->carMoveAudio;
    play(motor, {.loops = true});
    co_await moveBy(car, {20, 0}, 1).ease(Ease::quadIn);
    hush(motor);
}

void CarWash::frame() {
    constexpr float alone = 1.7f, withHelp = 4;
    if (!isWashing) return;
    if (applySoap) applySoapOnCarInAutomaticCarWash();
    help();
    passed += frameLength * (isHelped ? withHelp : alone);
}

/// It waits on the car for the child's hand.
void CarWash::take(Ref<Object> next, Vec2 fromFinger) {
    constexpr Vec2 bonnet{1.4f, 1};
    Vec2 place = tool ? tool->position() - grip : MessyCarManager::instance->selectedCar->position() + bonnet;
    if (tool) tool->hide();
    tool = next;
    grip = fromFinger;
    if (!tool->isShown()) tool->setPosition(place + grip);
    tool->show();
}

void CarWash::help() {
    constexpr float pause = 0.12f, elasticity = 14;
    isHelped = false;
    nextTouch -= frameLength;
    for (auto& finger : fingers()) {
        auto parts = collidersAt(finger.position());
        if (finger.isGone || std::ranges::none_of(parts, [](auto& part) { return part->object().tag == "car"; })) continue;
        isHelped = wasHelped = true;
        if (tool) tool->setPosition(mix(tool->position(), finger.position() + grip, std::min(1.f, elasticity * frameLength)));
        if (nextTouch <= 0) rub(finger.position());
    }
    if (nextTouch <= 0) nextTouch = pause;
}

/// Dirt and foam go where the finger is.
void CarWash::rub(Vec2 place) {
    constexpr float reach = 0.9f;
    auto& car = *MessyCarManager::instance->selectedCar;
    for (auto& dirty : {Car::messOn(car.body), Car::messOn(car.wheel1), Car::messOn(car.wheel2), touch ? soap : Ref<Object>()})
        if (dirty)
            for (Object* spot : dirty->children())
                if (distance(spot->position(), place) < reach) spot->destroy();
    if (touch)
        copyAt(touch, place)->setLocalScale(0.6f);
    else
        for (int i = 0; i < 3; i++) addFoam(place + Vec2{randomFloat(-0.5f, 0.5f), randomFloat(-0.5f, 0.5f)});
}

void CarWash::addFoam(Vec2 place) {
    auto bubble = copyAt(soapBubble, place, soap);
    bubble->setLocalScale(randomFloat(0.2f, 0.6f));
    shiftOrder(bubble, startingLayer++);
}

/// Wherever the brush touches the car.
void CarWash::applySoapOnCarInAutomaticCarWash() {
    for (int row = -5; row < 5; row++) {
        Vec2 startPos = pompom->position() + Vec2{0, static_cast<float>(row) + randomFloat(-1, 1)};
        for (auto& part : collidersAt(startPos))
            if (part->object().tag == "car") addFoam(startPos);
    }
}

/// For the child to pop while it waits.
void CarWash::letBubbleRise() {
    Vec2 place = MessyCarManager::instance->selectedCar->position() + Vec2{randomFloat(-3, 3), randomFloat(0.5f, 2)};
    copyAt(objectTemplate("core/effects/soap_bubble"), place);
}

void CarWash::removeMess() {
    auto& game = *MessyCarManager::instance;
    auto& car = *game.selectedCar;
    for (auto& part : {car.body, car.wheel1, car.wheel2, car.face}) Car::clean(part);
    game.floorSplashParent->destroy();
}

void CarWash::removeFoam() {
    for (Object* bubble : soap->children()) {
        fade(bubble->get<Sprite>(), 0, randomFloat(2, 4)).then([bubble = Ref<Object>(bubble)] { bubble->destroy(); });
        moveBy(bubble, {0, -randomFloat(0.5f, 1)}, 4);
    }
}

void CarWash::feel(const std::string& feeling) { MessyCarManager::instance->selectedCar->driver->play(feeling); }

}  // namespace messy_car
