#include "games/mazes/drawing_hand.h"

void DrawingHand::waitAt(Ref<Object> thing) {
    constexpr float patience = 5;
    constexpr Vec2 beside{0.5f, -0.5f};
    coming.stop();
    coming = after(patience, [this, thing] {
        if (!thing) return;
        setPosition(thing->position() + beside);
        show();
    });
}

void DrawingHand::leave() {
    coming.stop();
    hide();
}
