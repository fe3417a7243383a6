#include "core/scene_components/animated.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

void TouchRotate::answer() {
    if (sound) sound->play();
    setSpinning(true);
    stopCalls();
    after(2, [this] { setSpinning(false); });
}

void TouchRotate::setSpinning(bool to) {
    isSpinning = to;
    if (auto animator = get<Animator>()) animator->setOn(!to);
}

void TouchRotate::frame() {
    if (isSpinning) objectToRotate->setLocalTurn(objectToRotate->localTurn() + speed * frameSeconds());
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
