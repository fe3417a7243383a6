#include "core/hint_hand/unasked_help.h"

#include "core/button/pull_out.h"
#include "core/drag/drag.h"
#include "core/hint_hand/standstill.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/touch.h"

void UnaskedHelp::created() {
    Drag::onAccepted.listen(this, [this](Ref<Object>) { getOn(); });
}

void UnaskedHelp::getOn() {
    inVain = 0;
    if (std::exchange(isPointing, false)) get<HelpingHand>()->hideHands();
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

/// A button that only leads on calls nobody away from what she is doing; a paint to be pulled out is no such button.
static bool leadsOn(const Object& thing) {
    auto button = thing.getBelow<Button>();
    return button && !button->isToBeHeld() && !thing.get<PullOut>();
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
    if (inVain <= patience || isPointing || (!move.goal && leadsOn(*move.thing))) return;
    help->showMove(move);
    isPointing = true;
}
