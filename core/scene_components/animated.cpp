#include "core/scene_components/animated.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

void BeeTap::started() { beeDefaultPlace = bee->localPosition(); }

void BeeTap::pressed() {
    play(clip1);
    play(clip2, {.loops = true});
    get<Collider>()->setOn(false);
    bee->get<Animator>()->setOn(true);
    move(bee, beePlace->position(), 3).ease(Ease::linear).then([this] { comeBack(); });
}

void BeeTap::comeBack() {
    hush(clip2);
    bee->setLocalPosition(beeDefaultPlace);
    bee->get<Animator>()->setOn(false);
    get<Collider>()->setOn(true);
}

/// The scene may end while the bee is in the air.
void BeeTap::disabled() { hush(clip2); }

void TouchRotate::answer() {
    if (sound) sound->play();
    setSpinning(true);
    after(2, [this] { setSpinning(false); });
}

void TouchRotate::setSpinning(bool to) {
    isSpinning = to;
    if (auto animator = get<Animator>()) animator->setOn(!to);
}

void TouchRotate::frame() {
    if (isSpinning) objectToRotate->setLocalTurn(objectToRotate->localTurn() + speed * frameSeconds());
}

void TouchMovement::answer() {
    get<Animator>()->lower("idle");
    if (sound) sound->play();
}

void PlayfulThing::started() {
    if (!collider) collider = get<Collider>();
}

void PlayfulThing::pressed() {
    if (!canAnswer()) return;
    if (collider) collider->setOn(false);
    stir();
    if (AudioClip said = voice()) play(said, {.overlaps = true});
    after(animDuration, [this] {
        settle();
        if (collider) collider->setOn(true);
    });
}

void LayerChangeForAnimation::enabled() {
    get<Visual>()->lift(layerGap);
    auto animator = object().getAbove<Animator>();
    state = animator->state();
    progress = animator->progress();
}

void LayerChangeForAnimation::frame() {
    auto animator = object().getAbove<Animator>();
    if (animator->state() != state || animator->progress() != progress) setOn(false);
}

void LayerChangeForAnimation::disabled() { get<Visual>()->lift(-layerGap); }
