#include "core/example/apple_baskets/apple_baskets.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"

namespace apple_baskets {

Routine Apple::landIn(Ref<Basket> basket) {
    Vec2 place{static_cast<float>(basket->apples++) * 0.7f - 0.7f, 2};  // behind the basket's front
    co_await jump(this, basket->position() + place, 1, 1, 0.3f);
    AppleBasketsGame::instance->appleLanded();
    remove();  // it is no longer to be carried, but still seen
}

void AppleBasketsGame::started() {
    beginGame();
    showNextMove();
}

void AppleBasketsGame::appleLanded() {
    play(crunch, {.overlaps = true});
    if (!countDrop(6)) return;
    JoinsIn::call();  // friends come and eat one
    gameOver();
}

}  // namespace apple_baskets
