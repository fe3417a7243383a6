#include "games/vehicles/messy_car/car_wash.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

Routine CarWash::AutomaticCarWash() {
    every(1, 0.8f, &CarWash::letBubbleRise);
    co_await brush();
    co_await rinse();
    co_await dry();
    stopCalls(&CarWash::letBubbleRise);
    co_await driveOff();
    MessyCar_Manager::instance->OnGameEnd();
}

/// There with soap, and back again.
Routine CarWash::brush() {
    pompom->show();
    applySoap = true;
    play(soapAudio, {.loops = true});
    feel("drive_giggle");
    co_await moveBy(pompom, {20, 0}, 10).ease(Ease::linear);

    applySoap = false;
    waterDroplet->show();
    moveBy(pompom, {-25, 0}, 10).ease(Ease::linear).then([this] { hush(soapAudio); });
    co_await seconds(8);
    removeMess();
}

Routine CarWash::rinse() {
    waterHose->show();
    moveBy(waterHose, {0, -3.6f}, 1.8f).ease(Ease::linear);
    co_await seconds(2);

    waterBellow->show();
    scaleTo(waterBellow, 1, 5).ease(Ease::linear);
    fade(waterBellow->get<Sprite>(), 1, 5).ease(Ease::linear);
    play(waterHoseAudio, {.loops = true});
    feel("drive_shiver");
    co_await seconds(2);
    removeFoam();
    co_await seconds(4);

    hush(waterHoseAudio);
    for (auto& jet : waterHose->allBelow<Particles>()) jet->stop();
    moveBy(waterHose, {0, 4}, 2).after(1).ease(Ease::linear);
    scaleTo(waterBellow, 0, 5).after(5).ease(Ease::linear);
    fade(waterBellow->get<Sprite>(), 0, 5).after(5).ease(Ease::linear);
}

Routine CarWash::dry() {
    autoDryer->show();
    moveBy(autoDryer, {-8, 2}, 3).ease(Ease::linear);
    co_await seconds(2);

    autoDryer->getBelow<Animator>()->play("blow");
    dryairPartical->play();
    play(dryerAudio, {.loops = true, .delay = 1});
    feel("drive_happy");
    co_await seconds(10);

    hush(dryerAudio);
    waterDroplet->hide();
    dryairPartical->stop();
    autoDryer->getBelow<Animator>()->play("still");
    moveBy(autoDryer, {14, 0}, 3).ease(Ease::linear).then([this] { autoDryer->hide(); });
}

Routine CarWash::driveOff() {
    auto car = MessyCar_Manager::instance->selectedCar;
    play(shineAudio);
    copyAt(objectTemplate("core/effects/success"), car->position() + Vec2{0, 1.5f});
    feel("drive_happy");
    co_await seconds(3);

    car->followCam = false;
    AudioClip motor = MessyCar_Manager::instance->carMoveAudio;
    play(motor, {.loops = true});
    co_await moveBy(car, {30, 0}, 2).ease(Ease::linear);
    hush(motor);
}

void CarWash::frame() {
    if (applySoap) ApplySoapOnCarInAutomaticCarWash();
}

/// Wherever the brush touches the car.
void CarWash::ApplySoapOnCarInAutomaticCarWash() {
    for (int row = -5; row < 5; row++) {
        Vec2 startPos = pompom->position() + Vec2{0, static_cast<float>(row) + randomFloat(-1, 1)};
        for (auto& part : collidersAt(startPos)) {
            if (part->object().tag != "car") continue;
            auto bubble = copyAt(soapBubble, startPos, soap);
            bubble->setLocalScale(randomFloat(0.2f, 0.6f));
            shiftOrder(bubble, startingLayer++);
        }
    }
}

/// For the child to pop while it waits.
void CarWash::letBubbleRise() {
    Vec2 place = MessyCar_Manager::instance->selectedCar->position() + Vec2{randomFloat(-3, 3), randomFloat(0.5f, 2)};
    copyAt(objectTemplate("core/effects/soap_bubble"), place);
}

void CarWash::removeMess() {
    auto& game = *MessyCar_Manager::instance;
    auto& car = *game.selectedCar;
    for (auto& part : {car.body, car.wheel1, car.wheel2, car.face}) MessyCar_SelectedCar::clean(part);
    game.floorSplashParent->destroy();
}

void CarWash::removeFoam() {
    for (Object* bubble : soap->children()) {
        fade(bubble->get<Sprite>(), 0, randomFloat(2, 4)).then([bubble = Ref<Object>(bubble)] { bubble->destroy(); });
        moveBy(bubble, {0, -randomFloat(0.5f, 1)}, 4);
    }
}

void CarWash::feel(const std::string& feeling) { MessyCar_Manager::instance->selectedCar->driver->play(feeling); }

}  // namespace messy_car
