#include "core/hint_hand/unasked_help.h"

#include "core/drag/drag.h"
#include "core/hint_hand/standstill.h"
#include "engine/collider.h"
#include "engine/touch.h"

void UnaskedHelp::created() {
    Drag::onAccepted.listen(this, [this](Ref<Object>) { getOn(); });
}

void UnaskedHelp::getOn() {
    inVain = 0;
    if (!std::exchange(isPointing, false)) return;
    auto help = get<HelpingHand>();
    help->way->hide();
    if (help->tap) help->tap->hide();
}

/// Something else is to be done, or the same elsewhere.
bool UnaskedHelp::isNews(const HelpingHand::Move& move) {
    constexpr float elsewhere = 0.5f;
    Vec2 place = move.goal ? pointedAt(*move.goal) : Vec2{};
    bool isSame = move == awaited && distance(place, goal) < elsewhere;
    awaited = move;
    if (!isSame) goal = place;
    return !isSame;
}

/// What is carried to its place tells when it was right, and what is to be held is the only thing to do. What is tapped or
/// painted, a child does in its own order.
bool UnaskedHelp::isAwaited(const HelpingHand::Move& move) const {
    auto tap = get<HelpingHand>()->tap;
    auto tapping = tap ? tap->get<TappingHand>() : nullptr;
    if (!move.goal) return tapping && tapping->isHolding();
    auto taken = touchableAt(pointedAt(*move.thing));
    return taken && std::ranges::any_of(taken->allComponents(), [](auto& one) { return one->typeInfo().handlers & handlesDrag; });
}

bool UnaskedHelp::isAtWorkWith(const Object& thing) const {
    auto collider = thing.getBelow<Collider>(true);
    return isFingerAtWork() && (draggedObject() == &thing || (collider && collider->bounds().holds(pointer().position())));
}

void UnaskedHelp::frame() {
    constexpr float shown = 4, longestWay = 2.5f;  // seconds; who holds a thing for longer works with it
    constexpr int nowAndThen = 6;                  // frames, since games search for their next move
    if (frameCount() % nowAndThen) return;
    auto help = get<HelpingHand>();
    auto move = help->next ? help->next() : HelpingHand::Move{};
    if (isNews(move) || !move.thing || move.thing->wholeGroup() == "UI" || HelpingHand::isBehindPage(*move.thing)) return getOn();
    if (help->isShown() && !isPointing) return getOn();
    bool isAtWork = isAtWorkWith(*move.thing);
    held = isAtWork ? held + nowAndThen * frameSeconds() : 0;
    if (isAtWork && (isPointing || !move.goal || held > longestWay)) return getOn();
    inVain += nowAndThen * frameSeconds();
    if (inVain > patience + shown) return getOn();
    if (inVain > patience && !isPointing && isAwaited(move)) point(move);
}

void UnaskedHelp::point(const HelpingHand::Move& move) {
    auto help = get<HelpingHand>();
    if (move.goal) {
        help->way->showWay(move.thing, move.goal);
    } else if (help->tap) {
        help->tap->setPosition(pointedAt(*move.thing));
        help->tap->show();
    }
    isPointing = true;
}
