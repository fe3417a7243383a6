#include "core/game_frame/shared_cake.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/figure.h"

Routine SharedCake::feed(std::vector<Ref<Object>> guests) {
    constexpr float lastBite = 0.6f;
    float whole = object().localScale().y;
    for (auto& guest : guests) guest->getBelow<Figure>()->lookAt(this);
    for (int left = slices - 1; left >= 0; left--) {
        Vec2 top = position() + Vec2{0, 1.2f};
        for (auto& guest : guests) {
            auto piece = copyAt(slice, top);
            jump(piece, guest->getBelow<Figure>()->point("mouth"), 0.8f, 1, 0.5f);
            scaleTo(piece, 0.3f, 0.2f).after(0.4f).then([piece] { piece->destroy(); });
            guest->getBelow<Animator>()->play("eat");
        }
        copyAt(objectTemplate("core/effects/success"), top);
        scaleTo(this, whole * mix(rest, 1.f, static_cast<float>(left) / static_cast<float>(slices)), 0.3f);
        co_await seconds(0.4f);
        play(bite, {.overlaps = true});
        isTouched = false;
        float pause = left > 0 ? patience : lastBite;
        for (; pause > 0 && !isTouched; pause -= frameSeconds()) co_await nextFrame();
    }
    for (auto& guest : guests) guest->getBelow<Figure>()->lookAround();
}

void SharedCake::pressed() {
    isTouched = true;
    playUnlessAnswered(AudioClip("pop"));
}
