#include "core/hint_hand/helping_hand.h"

#include "engine/collider.h"
#include "engine/touch.h"

constexpr float soon = 1.5f;  // seconds

void HelpingHand::hurry() {
    waited = 0;
    isHurrying = true;
}

void HelpingHand::frame() {
    Move move = next ? next() : Move{};
    if (isPointerDown()) {
        isHurrying = move.goal && pointer().hasStayed;
        waited = 0;
        return hideHands();
    }
    if (!(move == awaited)) {
        awaited = move;
        waited = 0;
        hideHands();
    }
    if (!move.thing || isShown()) return;
    waited += frameSeconds();
    if (waited >= (isHurrying ? soon : patience)) point(move);
}

void HelpingHand::point(const Move& move) {
    isHurrying = false;
    if (move.goal) return way->showWay(move.thing, move.goal);
    constexpr float low = -2.6f;  // a hand that came from below would hang out of the view
    auto collider = move.thing->getBelow<Collider>();
    Vec2 spot = collider ? collider->bounds().middle() : move.thing->position();
    tap->setPosition(spot);
    tap->setLocalScale({1, spot.y < low ? -1.f : 1.f});
    tap->show();
}

void HelpingHand::hideHands() {
    way->hide();
    tap->hide();
}
