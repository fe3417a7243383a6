#include "core/hint_hand/helping_hand.h"

#include "core/back/back_key.h"
#include "core/hint_hand/standstill.h"
#include "engine/collider.h"
#include "engine/interface/scroll_view.h"
#include "engine/touch.h"

constexpr float soon = 1.5f;  // seconds

void HelpingHand::hurry() {
    waited = 0;
    cause = news;
    isBroughtByFinger = isFingerAtWork();
}

static Vec2 spotOn(const Object& thing) {
    auto collider = thing.getBelow<Collider>();
    return collider ? collider->bounds().middle() : thing.position();
}

/// Who taps what should be carried is shown the way sooner.
static bool isTapped(const HelpingHand::Move& move) {
    if (!move.thing || !move.goal || !pointer().hasStayed) return false;
    constexpr float near = 1.2f;  // some ways begin at a mere place
    auto collider = move.thing->getBelow<Collider>();
    if (!collider) collider = move.thing->getAbove<Collider>();
    Vec2 finger = pointer().position();
    return collider ? collider->bounds().holds(finger) : distance(move.thing->position(), finger) < near;
}

bool HelpingHand::isBehindPage(const Object& thing) {
    auto touched = touchableAt(spotOn(thing));
    auto page = touched ? touched->getAbove<PopUp>() : nullptr;
    return page && page != thing.getAbove<PopUp>();
}

bool HelpingHand::isInView(const Object& thing) {
    auto view = thing.getAbove<ScrollView>();
    return !view || view->window == Vec2{} || view->object().world().around(Rect::around({}, view->window)).holds(spotOn(thing));
}

bool HelpingHand::comesIntoView(const Ref<Object>& thing) {
    constexpr float time = 0.5f;
    auto view = thing->getAbove<ScrollView>();
    if (!isInView(*thing) && !view->isMoving()) view->scrollTo(thing, time);
    return view && view->isMoving();
}

void HelpingHand::frame() {
    if (tapped) tap->setPosition(spotOn(*tapped));
    Move move = next ? next() : Move{};
    if (isFingerAtWork()) {
        // Many games pass over what is in the child's hand, so what was awaited before counts, too.
        if (!isBroughtByFinger) cause = isTapped(move) || isTapped(awaited) ? trial : standstill;
        waited = 0;
        if (hasPointed) hideHands();
        return;
    }
    isBroughtByFinger = false;
    if (!(move == awaited)) {
        // Where things come and go, the child may stand still for longer than each of them is there.
        if (move.thing && awaited.thing && cause != trial) waited = 0;
        awaited = move;
        if (hasPointed) hideHands();
    }
    if (!move.thing) {
        if (hasPointed) hideHands();  // from what has gone
        // A game answers a tap for a moment, and the time goes on. After more than that something new begins.
        if (cause == trial && (waited += frameSeconds()) > soon) hurry();
        return;
    }
    if (hasPointed && isBehindPage(*move.thing)) hideHands();
    if (isShown()) return;
    waited += frameSeconds();
    if (waited < (cause == standstill ? patience : soon) || comesIntoView(move.thing) || isBehindPage(*move.thing)) return;
    cause = standstill;
    hasPointed = true;
    showMove(move);
}

Ref<Object> HelpingHand::keepTo(const std::vector<Ref<Object>>& things) {
    if (kept && std::ranges::find(things, kept) != things.end()) return kept;
    if (!std::exchange(kept, nullptr) && !things.empty()) kept = things.front();
    return kept;
}

void HelpingHand::showMove(const Move& move) {
    if (move.goal) return way->showWay(move.thing, move.goal);
    if (!tap) return;
    tapped = move.thing;
    tap->setPosition(spotOn(*tapped));
    tap->show();
}

void HelpingHand::hideHands() {
    hasPointed = false;
    tapped = nullptr;
    way->hide();
    if (tap) tap->hide();
}
