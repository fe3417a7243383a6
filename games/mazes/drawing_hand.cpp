#include "games/mazes/drawing_hand.h"

#include "engine/animator.h"

void DrawingHand::waitAt(Ref<Object> thing) {
    constexpr float patience = 5;
    coming.stop();
    coming = after(patience, [this, thing] { showAt(thing); });
}

void DrawingHand::showAt(Ref<Object> thing) {
    constexpr Vec2 beside{0.5f, -0.5f};
    if (!thing) return;
    setPosition(thing->position() + beside);
    show();
}

void DrawingHand::leave() {
    coming.stop();
    hide();
}

void DrawingHand::enabled() {
    auto places = way ? way() : std::vector<Vec2>();
    auto animator = get<Animator>();
    animator->setOn(places.size() < 2);
    if (animator->isOn()) return;
    animator->reset();
    pass(places);
}

/// Again and again, and a moment of rest at the end.
void DrawingHand::pass(std::vector<Vec2> places) {
    constexpr float speed = 4.5f, rest = 0.6f;
    float length = 0;
    for (size_t i = 1; i < places.size(); i++) length += distance(places[i - 1], places[i]);
    auto hand = object().child("Hand");
    motion::stopAll(hand);
    hand->setPosition(places[0]);
    follow(hand, places, length / speed, false).ease(Ease::linear).then([this, places] {
        after(rest, [this, places] {
            if (object().isShown()) pass(places);
        });
    });
}
