/*
 * Tells scrolling a row of cards from pulling something out of it. The card under the finger is
 * noted on the press; while the finger stays within the window the row scrolls, and once it leaves
 * across the row, the card's giver or first filled spot hands over its thing.
 */
#include "core/world/card_row.h"

#include "core/world/grower.h"
#include "engine/camera.h"
#include "engine/touch.h"

Ref<Object> CardRow::cardUnder(Vec2 screen) const {
    Vec2 finger = mainCamera()->toWorld(screen);
    for (Object* one : content->children())
        if (auto area = one->get<Collider>(); area && one->isShown() && area->holds(finger)) return one;
    return nullptr;
}

/// A thing in a spot follows a finger that pulls it straight out; what a card gives is not there yet.
bool CardRow::takesTouch() {
    if (ScrollView::takesTouch()) return true;
    // The place where the finger came down decides, since by now it may be over another card.
    auto pulled = touchingFinger().isNew ? nullptr : cardUnder(touchingFinger().start);
    return pulled && pulled->getBelow<Giver>();
}

void CardRow::pressed() {
    ScrollView::pressed();
    card = cardUnder(touchingFinger().start);
}

void CardRow::dragged() {
    Vec2 away = touchingFinger().position() - position(), half = window * object().scale() / 2;
    // Only the distance across the row counts: in a sideways row with a window 2 high, at scale 1,
    // the finger is out beyond 1 above or below the middle.
    bool isOut = way == Way::sideways ? std::abs(away.y) > half.y : std::abs(away.x) > half.x;
    if (!card || !isOut) return ScrollView::dragged();
    // Emptied at once, so one press pulls from a card only once.
    auto pulled = std::exchange(card, nullptr);
    if (auto giver = pulled->getBelow<Giver>()) {
        // The row ends its own drag before the finger passes to the thing.
        ScrollView::released();
        return giver->hand();
    }
    for (auto& spot : pulled->allBelow<Spot>())
        if (auto thing = spot->first()) {
            ScrollView::released();
            return thing->takeFinger();
        }
}
