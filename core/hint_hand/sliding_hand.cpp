#include "core/hint_hand/sliding_hand.h"

#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/group.h"

namespace {

/// What lies low is pointed at from above, and what lies at the right edge from the left; else most of the hand would hang out of
/// the view. From near it looks no larger than ever.
void point(Object& hand, Vec2 from, Vec2 to) {
    auto camera = mainCamera();
    if (!camera) return;
    float lowest = std::min(from.y, to.y), highest = std::max(from.y, to.y), rightmost = std::max(from.x, to.x);
    constexpr float usualView = 5;
    float closeness = std::min(1.f, camera->size / usualView), length = 2.5f * closeness, width = 1.6f * closeness;
    Rect view = camera->view();
    float bobbing = hand.localScale().y < 0 ? 0.4f : 0;  // turns no hand over and over
    bool isAbove = lowest < view.min.y + length + bobbing && highest < view.max.y - length;
    float up = isAbove ? 1.f : -1.f, side = rightmost > view.max.x - width ? -1.f : 1.f;
    Vec2 place = hand.localPosition();
    float size = std::min(1.f, closeness / std::abs(hand.parent()->scale().y));
    hand.setLocalPosition({side * std::abs(place.x), up * std::abs(place.y)});
    hand.setLocalTurn(-up * side * std::abs(hand.localTurn()));
    hand.setLocalScale({side * size, -up * size});
}

}  // namespace

Vec2 pointedAt(const Object& thing) {
    constexpr float fromRim = 0.4f;  // a figure's place is its foot, and a finger misses the very rim
    auto collider = thing.getBelow<Collider>(true);
    if (!collider) return thing.position();
    Vec2 middle = collider->bounds().middle(), room = collider->bounds().size() / 2 - Vec2{fromRim, fromRim};
    if (!collider->holds(thing.position())) return middle;
    auto within = [](float away, float most) { return std::clamp(away, std::min(-most, 0.f), std::max(most, 0.f)); };
    Vec2 away = thing.position() - middle;
    return middle + Vec2{within(away.x, room.x), within(away.y, room.y)};
}

void SlidingHand::enabled() {
    motion::stopAll(this);
    pass();
}

/// The thing may be on its way: on a belt, or swimming.
void SlidingHand::catchUp() {
    if (!thing || startPlace != spot) return;  // shows something else by now
    spot = pointedAt(*thing);
    if (goal == thing) endPlace += spot - startPlace;
    startPlace = spot;
}

void SlidingHand::pass() {
    catchUp();
    if (isLocalMove)
        object().setLocalPosition(startPlace);
    else
        setPosition(startPlace);
    if (auto hand = object().child("Hand")) point(*hand, position(), position() + endPlace - startPlace);
    auto way = isLocalMove ? moveLocal(this, endPlace, animationTime)
                           : number(0, 1, animationTime, [this](float share) { setPosition(mix(startPlace, goalNow(), share)); });
    way.after(animationDelay).then([this] { pass(); });
}

Vec2 SlidingHand::goalNow() const { return goal && goal != thing ? pointedAt(*goal) : endPlace; }

void SlidingHand::showWay(Ref<Object> carriedThing, Ref<Object> to) {
    thing = carriedThing;
    goal = to;
    isLocalMove = false;
    startPlace = spot = pointedAt(*thing);
    endPlace = to == thing ? startPlace + Vec2{0, 1.4f} : pointedAt(*to);
    if (auto carried = object().child("Carried")) {
        carried->setLocalPosition(thing->position() - startPlace);
        for (Object* former : carried->children()) former->destroy();
        copyLooks(thing, carried);
        if (!carried->getBelow<Mask>(true))  // masks around the thing stay behind
            for (auto& look : carried->allBelow<Visual>(true)) look->masked = Masked::always;
    }
    show();
}

bool TappingHand::isHolding() const {
    auto animator = get<Animator>();
    return animator && animator->state() == "holding";
}

void TappingHand::frame() { point(*object().child("Look"), position(), position()); }
