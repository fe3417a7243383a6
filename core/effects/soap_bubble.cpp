#include "core/effects/soap_bubble.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"

void SoapBubble::started() {
    after(0.7f, [this] { get<Collider>()->setOn(true); });
    float size = randomFloat(0.7f, 1.3f);
    object().setLocalScale(0.2f);
    scaleTo(this, size, 0.5f).ease(Ease::backOut);
    Vec2 top{position().x + randomFloat(-2.5f, 2.5f), mainCamera()->view().max.y - size};
    move(this, top, randomFloat(4, 6.5f)).ease(Ease::linear).then([this] { pop(); });
}

void SoapBubble::hovered() {
    if (!isPointerDown()) return;
    play(burst, {.overlaps = true});
    pop();
}

void SoapBubble::pop() {
    if (object().isLeaving()) return;
    copyAt(objectTemplate("core/effects/pop"), position())->setLocalScale(0.6f);
    destroy();
}

void BubbleWand::work() {
    if (!std::exchange(canCreate, false)) return;
    auto bubble = copyAt(objectTemplate("core/effects/soap_bubble"), position() + Vec2{randomFloat(-1, 1), randomFloat(-1, 1)});
    bubble->get<Sprite>()->colour = randomOf(colours);
    after(0.25f, [this] { canCreate = true; });
}
