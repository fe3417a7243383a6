/*
 * Brings somebody to a seat by a jump of 0.7 seconds while the size changes, and makes it a child
 * of its mount only after landing, so that it follows from then on.
 */
#include "games/colouring/riding.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"

Routine ride(Ref<Object> who, Ref<Object> on, Vec2 seat, float size) {
    constexpr float jumping = 0.7f, high = 1.6f;
    auto figure = who->getBelow<Figure>();
    play(AudioClip("jump"), {.overlaps = true});
    // Whoever has no figure rides as well, only without the moves.
    if (figure) figure->get<Animator>()->play("happy");
    motion::scaleTo(who, size, jumping);
    co_await motion::jump(who, on->world()(seat), high, 1, jumping);
    who->setParent(on);
    motion::punchScale(on, {0.08f, -0.1f}, 0.5f);
    if (figure) figure->get<Animator>()->play("dance");
}
