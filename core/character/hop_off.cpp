/*
 * Plays a short appearance of a copied figure as one routine, from hopping out to its removal.
 */
#include "core/character/hop_off.h"

#include "engine/animator.h"

void hopOff(const Ref<Object>& who, Vec2 from, Vec2 landing) { copyAt(who, from)->add<HopsOff>()->landing = landing; }

Routine HopsOff::hop() {
    constexpr float outOfView = 14;
    float size = object().localScale().x;
    object().setLocalScale(size * 0.3f);
    // Not awaited, so it grows while it jumps.
    scaleTo(this, size, 0.4f);
    co_await jump(this, landing, 2, 1, 0.7f);
    object().getBelow<Animator>()->play("wave");
    co_await seconds(0.8f);
    co_await jump(this, Vec2{landing.x < 0 ? -outOfView : outOfView, landing.y}, 0.8f, 5, 1.7f);
    destroy();
}
