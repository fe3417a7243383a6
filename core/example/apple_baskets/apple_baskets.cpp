#include "core/example/apple_baskets/apple_baskets.h"

#include "core/sound_manager/sound_manager.h"

namespace apple_baskets {

void Apple::released() {
    if (isLetGo())
        if (auto basket = firstUnder<Basket>([&](auto& one) { return one.colour == colour; })) {
            accept();
            run(landIn(basket));
        }
    Drag::released();
}

Routine Apple::landIn(Ref<Basket> basket) {
    co_await move(this, basket->position() + Vec2{0, 1}, 0.3f);
    AppleBaskets::instance->appleLanded();
    destroy();
}

void AppleBaskets::started() {
    beginGame();
    showHint(findObject("Apple"), findObject("RedBasket"));
}

/// What the hand shows a child that stands still.
HelpingHand::Move AppleBaskets::nextMove() {
    for (auto& apple : findAll<Apple>())
        for (auto& basket : findAll<Basket>())
            if (!apple->isDropped && apple->colour == basket->colour) return {apple, basket};
    return {};
}

void AppleBaskets::appleLanded() {
    play(crunch, {.overlaps = true});
    if (countDrop(4)) gameOver();
}

}  // namespace apple_baskets
