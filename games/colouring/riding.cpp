#include "games/colouring/riding.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

Routine ride(Ref<Object> who, Ref<Object> on, Vec2 seat, float size) {
    constexpr float jumping = 0.7f, high = 1.6f;
    auto animator = who->get<Animator>();
    play(AudioClip("jump"), {.overlaps = true});
    animator->play("happy");
    motion::scaleTo(who, size, jumping);
    co_await motion::jump(who, on->world()(seat), high, 1, jumping);
    who->setParent(on);
    animator->play("dance");
}
