#include "core/scene_components/taps.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/scroll_cam.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/touch.h"

void SceneTap::tapped() {
    auto camera = mainCamera();
    if (auto view = camera ? camera->get<ScrollCam>() : nullptr; view && view->isPushed()) return;
    constexpr double pause = 0.3;
    if (gameSeconds() - lastAnswer < pause) return;
    lastAnswer = gameSeconds();
    answer();
}

void TouchSound::answer() { play(sound); }

void TouchColourChange::answer() {
    auto sprite = get<Sprite>();
    sprite->colour = colours.at(randomInt(1, static_cast<int>(colours.size())));
    if (sound) sound->play();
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
               return parent && parent->name == object().parent()->name;
           });
}

void TouchFeedback::light(float alpha) {
    if (auto sprite = get<Sprite>()) sprite->colour.a = alpha;
}

void ItemClick::pressed() {
    onClick();
    onObjectClick(&object());
    onColliderClick(get<Collider>());
}

void StillTap::released() {
    setDown(false);
    bool isOnScreen = !collidersAt(position()).empty();
    if (!isTouchLost() && touchingFinger().hasStayed && isOnScreen) tapped();
}

void SceneLink::created() {
    if (setLayer) moveToLayer(this, Layer("UI"));
}

void SceneLink::tapped() {
    playClick();
    GameManager::instance->selectedSubmenuName = sceneName;
    GameManager::instance->goToScene(sceneName);
}

void UnlocksButtons::unlockButtons() {
    still.reset();
    after(0.1f, [this] { still.emplace(GameManager::instance->buttonLock); });
}

void PlayfulFigure::pressed() {
    play(mySound);
    playInBetween(*this, myAnim, animClip);
}
