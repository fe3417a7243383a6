#include "core/motion/scroll_cam.h"

#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "engine/finger_holds.h"

void ScrollCam::started() {
    largest = camera()->size;
    setPosition(clamped(position()));
    onNewShape.listen(this, [this] {
        if (canScroll) setPosition(clamped(position()));  // a wider view would look out over the world's end
    });
    run(open());
}

Routine ScrollCam::open() {
    for (size_t i = 0; i < opening.size(); i++) co_await move(this, clamped(opening[i]), openingSeconds.at(i)).ease(Ease::linear);
    setPosition(clamped(position()));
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
    if (held) held->place += next - position();
    setPosition(next);
}

void ScrollCam::frame() {
    constexpr float enough = 0.3f;
    auto gameManager = GameManager::instance.get();
    if (!canScroll || (gameManager && gameManager->worldLock)) {
        held.reset();
        pinched.reset();
        return;
    }
    if (nearest > 0) pinch();
    bool isCarrying = false;  // with the finger that would push
    std::vector<Grasp> now;
    for (auto& finger : pinched ? std::vector<Finger>() : fingers()) {
        auto thing = carriedBy(finger);
        if (!thing) continue;
        isCarrying |= finger.id == pointer().id;
        auto before = std::ranges::find(grasps, thing, &Grasp::thing);
        auto& grasp = now.emplace_back(before == grasps.end() ? Grasp{thing, thing->position()} : *before);
        grasp.hasMoved |= distance(thing->position(), grasp.from) > enough;
        if (grasp.hasMoved && !finger.hasStayed) followCarried(finger, *thing);
    }
    isCarrying ? held.reset() : push();
    grasps = std::move(now);
}

Ref<Object> ScrollCam::carriedBy(const Finger& finger) const { return draggedBy(finger); }

void ScrollCam::push() {
    if (pinched || !isFree()) return held.reset();
    bool hasBurst = std::ranges::any_of(grasps, [](auto& one) { return !one.thing; });  // a cloud in the hand
    if (isPointerDown() && (isPointerPressed() || hasBurst) && !isPointerOverInterface())
        held = {pointer().id, pointer().position()};
    auto isHolding = [&](auto& finger) { return held && finger.id == held->finger && !finger.isGone; };
    auto finger = std::ranges::find_if(fingers(), isHolding);
    if (finger == fingers().end()) return held.reset();
    Vec2 way = held->place - finger->position();
    setPosition(clamped(position() + (speed > 0 ? towards({}, way, speed * frameSeconds()) : way)));
}

bool ScrollCam::isPushed() const {
    const Finger& finger = touchingFinger();
    return !finger.hasStayed && (pinched || (held && finger.id == held->finger));
}

void ScrollCam::pinch() {
    auto down = playingFingers();
    std::erase_if(down, [](auto& finger) { return finger.isGone; });
    auto before = std::exchange(pinched, {});
    if (down.size() < 2) {  // who is left pushes on
        if (before && !down.empty() && !carriedBy(down[0])) held = {down[0].id, down[0].position()};
        return;
    }
    float apart = std::max(distance(down[0].screen, down[1].screen), 1.f);
    auto middle = [&] { return (down[0].position() + down[1].position()) / 2; };
    if (before && before->first == down[0].id && before->second == down[1].id) {
        camera()->size = std::clamp(camera()->size * before->apart / apart, nearest, largest);
        setPosition(clamped(position() + before->between - middle()));
    }
    pinched = {down[0].id, down[1].id, apart, middle()};
}

void ScrollCam::followCarried(const Finger& finger, const Object& carried) {
    Vec2 at = finger.screen, step;
    if (at.x > screenWidth() - edge) step.x = 1;
    if (at.x < edge) step.x = -1;
    if (at.y > screenHeight - edge) step.y = 1;
    if (at.y < edge) step.y = -1;
    if (step != Vec2{}) lookAt(position() + follow(carried, step) * (edgeSpeed * frameSeconds()));
}
