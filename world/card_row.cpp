#include "world/card_row.h"

#include "engine/camera.h"
#include "engine/touch.h"
#include "world/grower.h"

Ref<Object> CardRow::cardUnder(Vec2 screen) const {
    Vec2 finger = mainCamera()->toWorld(screen);
    for (Object* one : content->children())
        if (auto area = one->get<Collider>(); area && one->isShown() && area->holds(finger)) return one;
    return nullptr;
}

/// A thing in a spot follows a finger that pulls it straight out; what a card gives is not there yet.
bool CardRow::takesTouch() {
    if (ScrollView::takesTouch()) return true;
    auto pulled = touchingFinger().isNew ? nullptr : cardUnder(touchingFinger().start);
    return pulled && pulled->getBelow<Giver>();
}

void CardRow::pressed() {
    ScrollView::pressed();
    card = cardUnder(touchingFinger().start);
}

bool CardRow::isPulledOut() const {
    constexpr float straight = 0.94f;  // within 20 degrees
    auto& finger = touchingFinger();
    Vec2 pull = (finger.screen - finger.start).direction();
    float along = pull.x * out.x + pull.y * out.y;
    if (out != Vec2{} && along <= 0) return false;
    Vec2 away = finger.position() - position(), half = window * object().scale() / 2;
    return along > straight || (way == Way::sideways ? std::abs(away.y) > half.y : std::abs(away.x) > half.x);
}

void CardRow::dragged() {
    if (!card || !isPulledOut()) return ScrollView::dragged();
    auto pulled = std::exchange(card, nullptr);
    if (auto giver = pulled->getBelow<Giver>()) {
        ScrollView::released();
        return giver->hand();
    }
    for (auto& spot : pulled->allBelow<Spot>())
        if (auto thing = spot->first()) {
            ScrollView::released();
            return thing->takeFinger();
        }
}
