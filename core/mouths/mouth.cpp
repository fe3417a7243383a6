#include "core/mouths/mouth.h"

#include <cmath>

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/sprite.h"

// ---- A mouth

void Mouth::frame() {
    held.by(isTapOn && isFingerOn(*get<Collider>()) ? 1 : 0);
    bool isHere = isTapOn && held.isWorking();
    if (isDown != isHere) isHere ? fingerCame() : fingerLeft();
}

void Mouth::fingerCame() {
    isDown = true;
    if (isFree) animator->play("open");
}

void Mouth::fingerLeft() {
    isDown = false;
    if (animator->state() == "open") animator->play("idle");  // it finishes what it chews
}

void Mouth::meet(Ref<FlyingBite> bite) {
    if (!isFree) return;
    auto state = animator->state();
    if (state == "open") {
        run(bite->isChilli ? tasteChilli(bite) : eat(bite));
    } else if (state == "idle" || state == "drop") {
        animator->play("drop");
        bite->bounceOff();
    }
}

Routine Mouth::eat(Ref<FlyingBite> bite) {
    bite->flyIn();
    animator->play("eating");
    onBite();
    co_await seconds(0.3f);
    play(eatingSound, {.overlaps = true});
    co_await seconds(0.3f);
    if (isFree) rest();
}

Routine Mouth::tasteChilli(Ref<FlyingBite> bite) {
    play(chilliSound, {.overlaps = true});
    isFree = false;
    bite->flyIn();
    animator->play("spicy");
    co_await seconds(0.7f);
    if (!isClosed) {
        isFree = true;
        rest();
    }
}

void Mouth::close() {
    isClosed = true;
    isTapOn = isFree = false;
    fingerLeft();
}

// ---- What flies

void FlyingBite::flyTo(Ref<Mouth> to) {
    target = to;
    constexpr float flight = 3;  // seconds
    constexpr float height = 5;
    constexpr float swerve = 5;       // turns aside late, so that it comes in over the cheek and not over the eyes
    constexpr float arrival = 0.85f;  // the share of its way that leads to the mouth
    Vec2 start = position(), way = to->playerCollider->position() - start;
    way.y -= 4 * height * arrival * (1 - arrival);  // what the arc adds there
    turnBy(this, way.x < 0 ? 300.f : -300.f, flight).ease(Ease::linear);
    auto fly = [this, start, way](float time) {
        float along = time / arrival;
        object().setPosition(start + Vec2{way.x * std::pow(along, swerve), way.y * along + 4 * height * time * (1 - time)});
    };
    motion::number(this, 0, 1, flight, fly).ease(Ease::linear).then([this] { sink(); });
}

void FlyingBite::contactBegan(Collider& other) {
    if (target && &other == &*target->playerCollider) target->meet(this);
}

void FlyingBite::stopFlight() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
}

void FlyingBite::flyIn() {
    stopFlight();
    move(this, target->playerCollider->position(), 0.15f);
    scaleTo(this, 0.3f, 0.2f).ease(Ease::quadIn).then([this] { destroy(); });
}

void FlyingBite::bounceOff() {
    stopFlight();
    play(bounceSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), position());
    float aside = randomFloat(1.6f, 2.1f) * (randomInt(0, 2) ? 1.f : -1.f);
    turnBy(this, aside * -200, 1).ease(Ease::linear);
    jump(this, {position().x + aside, -4.6f}, 2.4f, 1, 1).ease(Ease::linear).then([this] { sink(); });
}

void FlyingBite::sink() {
    auto splash = copyAt(objectTemplate("core/effects/splash"), position());
    moveToLayer(splash, Layer());
    shiftOrder(splash, 7);  // before the ground and the water, behind whoever stands there
    play(AudioClip("splash"), {.overlaps = true});
    destroy();
}

// ---- Who throws

Routine FoodThrower::throwFood() {
    constexpr int chilliRhythm[]{9, 7};  // of each mouth
    for (int i = 1;; i++) {
        for (size_t side = 0; side < mouths.size(); side++) {
            if (side > 0) co_await seconds(0.2f);
            throwTo(static_cast<int>(side), i % chilliRhythm[side] == 0);
        }
        co_await seconds(1);
    }
}

void FoodThrower::throwTo(int side, bool isChilli) {
    auto bite = copyAt(isChilli ? chilliItem : foodItem, spawnPlaces.at(side)->position())->get<FlyingBite>();
    if (!isChilli) bite->get<Sprite>()->picture = randomOf(foodPictures);
    bite->flyTo(mouths.at(side));
    mouths[side]->get<Figure>()->lookAt(bite);
    onThrow(side);
}
