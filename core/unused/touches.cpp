/*
 * Answers taps and presses with colours, light, sounds and movement, and leads to other scenes.
 * Most of these components change something for a while and undo it in a delayed call, at the end
 * of a movement or when they are disabled. The button lock and the chosen scene are shared through
 * `GameManager`.
 */
#include "core/unused/touches.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

void TouchColourChange::answer() {
    auto sprite = get<Sprite>();
    // Index 0 is left out of the draw, as it is the colour to return to.
    sprite->colour = colours.at(randomInt(1, static_cast<int>(colours.size())));
    if (sound) sound->play();
    // Drops the return still pending from an earlier tap, which would otherwise cut this flash
    // short.
    stopCalls();
    after(0.7f, [this, sprite] { sprite->colour = colours[0]; });
}

void TouchFeedback::frame() {
    if (isPointerPressed() && isGroupUnderPointer()) light(0.2f);
    if (isPointerReleased()) light(0);
}

bool TouchFeedback::isGroupUnderPointer() const {
    auto under = collidersAt(pointer().position());
    return object().parent() && std::any_of(under.begin(), under.end(), [&](auto& collider) {
               auto parent = collider->object().parent();
               // Parents are compared by name, so separate parents with equal names form one
               // group.
               return parent && parent->name == object().parent()->name;
           });
}

void TouchFeedback::light(float alpha) {
    if (auto sprite = get<Sprite>()) sprite->colour.a = alpha;
}

void UnlocksButtons::unlockButtons() {
    // Destroying the hold lets go of the lock; a new hold takes it again after 0.1.
    still.reset();
    after(0.1f, [this] { still.emplace(GameManager::instance->buttonLock); });
}

void BeeTap::started() { beeDefaultPlace = bee->localPosition(); }

void BeeTap::pressed() {
    play(clip1);
    play(clip2, {.loops = true});
    // Without its collider the place can't be pressed again in flight; `comeBack` turns it on
    // again.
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

void TouchMovement::answer() {
    get<Animator>()->lower("idle");
    if (sound) sound->play();
}

void LayerChangeForAnimation::enabled() {
    get<Visual>()->lift(layerGap);
    // The state and progress on enabling are the mark: the first difference from either switches
    // this off.
    auto animator = object().getAbove<Animator>();
    state = animator->state();
    progress = animator->progress();
}

void LayerChangeForAnimation::frame() {
    auto animator = object().getAbove<Animator>();
    if (animator->state() != state || animator->progress() != progress) setOn(false);
}

// Takes back exactly what `enabled` added, so repeated use doesn't pile up layers.
void LayerChangeForAnimation::disabled() { get<Visual>()->lift(-layerGap); }

void SceneLink::created() {
    if (setLayer) moveToLayer(this, Layer("UI"));
}

void SceneLink::tapped() {
    if (collidersAt(position()).empty()) return;  // its middle is out of view
    playClick();
    // Set before the change of scene, so that it is known when the next one starts.
    GameManager::instance->selectedSubmenuName = sceneName;
    GameManager::instance->goToScene(sceneName);
}
