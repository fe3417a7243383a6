#include "petcare/washing/washing.h"

#include "core/paint/paint_surface.h"
#include "engine/collider.h"
#include "engine/sprite.h"

void Stain::created() { get<Sprite>()->colour.a = 0; }

void Stain::comeOn(const Colour& colour) {
    auto sprite = get<Sprite>();
    fading.stop();
    if (sprite->colour.a == 0) {
        Vec2 size = object().localScale();
        object().setLocalScale(size * 0.3f);
        scaleTo(this, size, 0.3f).ease(Ease::backOut);
    }
    sprite->colour = {colour.r, colour.g, colour.b, 1};
    isOn = true;
}

void Stain::comeFor(float seconds, const Colour& colour) {
    comeOn(colour);
    stopCalls();
    after(seconds, [this] { fadeAway(); });
}

void Stain::fadeAway(float seconds) {
    if (std::exchange(isOn, false)) fading = fade(get<Sprite>(), 0, seconds);
}

void MirrorFog::enabled() {
    get<PaintSurface>()->restore();
    run(comeAndGo());
}

Routine MirrorFog::comeAndGo() {
    auto fog = get<Visual>();
    get<Collider>()->setOn(false);
    fog->colour.a = 0;
    co_await seconds(1);
    co_await fade(fog, 1, 1);
    get<Collider>()->setOn(true);
    co_await seconds(5);
    co_await fade(fog, 0, 5);
    hide();
}
