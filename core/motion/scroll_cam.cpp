#include "core/motion/scroll_cam.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "engine/touch.h"

void ScrollCam::started() {
    largest = camera()->size;
    setPosition(clamped(position()));
    run(open());
}

Routine ScrollCam::open() {
    for (size_t i = 0; i < opening.size(); i++) co_await move(this, clamped(opening[i]), openingSeconds.at(i)).ease(Ease::linear);
    canScroll = true;
}

Vec2 ScrollCam::clamped(Vec2 middle) const {
    Vec2 half = camera()->view().size() / 2;
    auto within = [](float value, float least, float most) {
        return least > most ? (least + most) / 2 : std::clamp(value, least, most);
    };
    return {within(middle.x, from.x + half.x, to.x - half.x), within(middle.y, from.y + half.y, to.y - half.y)};
}

void ScrollCam::lookAt(Vec2 middle) {
    Vec2 next = clamped(middle);
    if (held) held = *held + next - position();
    setPosition(next);
}

void ScrollCam::frame() {
    auto gameManager = GameManager::instance.get();
    if (!canScroll || (gameManager && gameManager->worldLock)) return held.reset();
    if (nearest > 0) pinch();
    if (auto thing = carried(); thing && !apart) {
        held.reset();
        if (!pointer().hasStayed && isMoved(*thing)) followCarried(*thing);
    } else {
        grasped = nullptr;
        push();
    }
}

Ref<Object> ScrollCam::carried() const { return draggedObject(); }

bool ScrollCam::isMoved(Object& thing) {
    constexpr float enough = 0.3f;
    if (grasped != &thing) {
        grasped = &thing;
        graspedAt = thing.position();
        hasMoved = false;
    }
    return hasMoved |= distance(thing.position(), graspedAt) > enough;
}

void ScrollCam::push() {
    if (!isPointerDown() || apart || !isFree()) return held.reset();
    Vec2 finger = pointer().position();
    if (isPointerPressed() && !isPointerOverInterface()) held = finger;
    if (!held) return;
    Vec2 way = *held - finger;
    setPosition(clamped(position() + (speed > 0 ? towards({}, way, speed * frameSeconds()) : way)));
}

bool ScrollCam::isPushed() const { return held && !isAboutThere(pointer()); }

void ScrollCam::pinch() {
    auto down = playingFingers();
    std::erase_if(down, [](auto& finger) { return finger.isGone; });
    if (down.size() < 2) return apart.reset();
    float now = std::max(distance(down[0].screen, down[1].screen), 1.f);
    auto middle = [&] { return (down[0].position() + down[1].position()) / 2; };
    if (apart) {
        camera()->size = std::clamp(camera()->size * *apart / now, nearest, largest);
        setPosition(clamped(position() + between - middle()));
    }
    apart = now;
    between = middle();
}

void ScrollCam::followCarried(const Object& carried) {
    Vec2 finger = pointer().screen, step;
    if (finger.x > screenWidth() - edge) step.x = 1;
    if (finger.x < edge) step.x = -1;
    if (finger.y > screenHeight - edge) step.y = 1;
    if (finger.y < edge) step.y = -1;
    if (step != Vec2{}) setPosition(clamped(position() + follow(carried, step) * (edgeSpeed * frameSeconds())));
}
