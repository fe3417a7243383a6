#include "core/scene_components/taps.h"

#include "core/motion/scroll_cam.h"
#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/scroll_view.h"
#include "engine/log.h"
#include "engine/touch.h"

bool isTap() { return !isTouchLost() && touchingFinger().hasStayed; }

void SceneTap::tapped() {
    auto camera = mainCamera();
    if (auto view = camera ? camera->get<ScrollCam>() : nullptr; view && view->isPushed()) return;
    constexpr double pause = 0.3;
    if (gameSeconds() - lastAnswer < pause) return;
    lastAnswer = gameSeconds();
    answer();
}

void SceneTap::released() {
    if (!get<Grip>() && !isTouchLost()) tapped();
}

void Grip::pressed() { get<SceneTap>()->tapped(); }

std::string Grip::mistakeInScene() const { return get<SceneTap>() ? "" : "nothing here answers a grip"; }

bool isPulledOut(const Object& offered) {
    bool isCovered = offered.wholeGroup() != "UI" && isPointerOverInterface();
    if (isTouchLost() || isCovered || isUnderFinger(offered)) return false;
    auto there = touchableAt(touchingFinger().position());
    auto kind = [](auto& one) { return &one->typeInfo(); };
    bool isNeighbour = there && std::ranges::equal(there->allComponents(), offered.allComponents(), {}, kind, kind);
    if (isNeighbour) return false;  // the finger has slid on along the tray
    auto list = offered.getAbove<ScrollView>();
    return !list || !Rect::around({}, list->window).holds(list->object().world().inverse()(touchingFinger().position()));
}

void Offered::released() { isPulledOut(object()) ? tapped() : Tappable::released(); }

void TouchSound::answer() { play(sound); }

void ItemClick::pressed() {
    onClick();
    onObjectClick(&object());
    onColliderClick(get<Collider>());
}

void StillTap::released() {
    setDown(false);
    if (isTap()) tapped();
}

void PlayfulFigure::pressed() {
    play(mySound);
    playInBetween(*this, myAnim, animClip);
}
