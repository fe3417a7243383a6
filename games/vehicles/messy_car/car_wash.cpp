#include "games/vehicles/messy_car/car_wash.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

Routine CarWash::AutomaticCarWash() {
    auto& game = *MessyCar_Manager::instance;
    auto& car = *game.selectedCar;
    auto& sounds = *SoundManager::instance;

    every(1, 0.8f, &CarWash::letBubbleRise);
    pompom->show();
    applySoap = true;
    sounds.PlaySfxSound(soapAudio, true);
    feel("drive_giggle");
    co_await moveBy(pompom, {20, 0}, 10).ease(Ease::linear);

    applySoap = false;
    waterDroplet->show();
    moveBy(pompom, {-25, 0}, 10).ease(Ease::linear).then([this] { SoundManager::instance->StopSfx(soapAudio); });
    co_await seconds(8);

    for (auto& part : {car.body, car.wheel1, car.wheel2, car.face}) MessyCar_SelectedCar::clean(part);
    game.floorSplashParent->destroy();
    waterHose->show();
    moveBy(waterHose, {0, -3.6f}, 1.8f).ease(Ease::linear);
    co_await seconds(2);

    waterBellow->show();
    scaleTo(waterBellow, 1, 5).ease(Ease::linear);
    fade(waterBellow->get<Sprite>(), 1, 5).ease(Ease::linear);
    sounds.PlaySfxSound(waterHoseAudio, true);
    feel("drive_shiver");
    co_await seconds(2);

    rinse();
    co_await seconds(4);

    stopCalls(&CarWash::letBubbleRise);
    sounds.StopSfx(waterHoseAudio);
    moveBy(waterHose, {0, 4}, 2).after(1).ease(Ease::linear);
    for (auto& jet : waterHose->allBelow<Particles>()) jet->stop();
    autoDryer->show();
    moveBy(autoDryer, {-8, 2}, 3).ease(Ease::linear);
    co_await seconds(2);

    scaleTo(waterBellow, 0, 5).after(3).ease(Ease::linear);
    fade(waterBellow->get<Sprite>(), 0, 5).after(3).ease(Ease::linear);
    autoDryer->getBelow<Animator>()->play("blow");
    dryairPartical->play();
    sounds.PlaySfxSound(dryerAudio, true, false, 1);
    feel("drive_happy");
    co_await seconds(10);

    sounds.StopSfx(dryerAudio);
    waterDroplet->hide();
    dryairPartical->stop();
    autoDryer->getBelow<Animator>()->play("still");
    moveBy(autoDryer, {14, 0}, 3).ease(Ease::linear);
    sounds.PlaySfxSound(shineAudio);
    copyAt(objectTemplate("core/effects/success"), game.selectedCar->position() + Vec2{0, 1.5f});
    feel("drive_happy");
    co_await seconds(3);

    autoDryer->hide();
    game.selectedCar->followCam = false;
    sounds.PlaySfxSound(game.carMoveAudio, true);
    co_await moveBy(game.selectedCar, {30, 0}, 2).ease(Ease::linear);
    sounds.StopSfx(game.carMoveAudio);
    game.OnGameEnd();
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

void CarWash::rinse() {
    for (Object* bubble : soap->children()) {
        fade(bubble->get<Sprite>(), 0, randomFloat(2, 4)).then([bubble = Ref<Object>(bubble)] { bubble->destroy(); });
        moveBy(bubble, {0, -randomFloat(0.5f, 1)}, 4);
    }
}

void CarWash::feel(const std::string& feeling) { MessyCar_Manager::instance->selectedCar->driver->play(feeling); }

}  // namespace messy_car
