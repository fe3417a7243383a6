#include "core/motion/sprite_animation.h"

#include "core/sound_manager/sound_manager.h"

void SpriteAnimation::enabled() {
    stopRoutines();
    run(animationType == scale ? pulse() : swap());
    if (isPlaySound) play(SoundManager::instance->handAppear, {.overlaps = true});
}

Routine SpriteAnimation::pulse() {
    while (true) {
        co_await scaleTo(this, endScaleValue, changeInterval);
        co_await scaleTo(this, startScaleValue, changeInterval).after(inBetweenDelay);
    }
}

Routine SpriteAnimation::swap() {
    if (animationSequence == reverse) std::reverse(pictures.begin(), pictures.end());
    while (true) {
        co_await seconds(changeInterval);
        for (auto& picture : pictures) {
            get<Sprite>()->picture = picture;
            co_await seconds(changeInterval);
        }
        co_await seconds(inBetweenDelay);
    }
}

namespace {

/// How far outside its place an element waits, in units.
Vec2 outside(PanelEntrance::Side side) {
    switch (side) {
        case PanelEntrance::left:
            return {-15, 0};
        case PanelEntrance::right:
            return {15, 0};
        case PanelEntrance::top:
            return {0, 5};
        case PanelEntrance::bottom:
            return {0, -11};
        case PanelEntrance::topLeft:
            return {-10, 10};
        case PanelEntrance::topRight:
            return {10, 10};
        case PanelEntrance::bottomLeft:
            return {-10, -10};
        case PanelEntrance::bottomRight:
            return {10, -10};
    }
    return {};
}

}  // namespace

void PanelEntrance::enabled() {
    for (auto& one : elements) {
        Ref<Object> element = one.element;
        if (one.animationType != Kind::scale) {
            Vec2 place = element->localPosition();
            element->setLocalPosition(place + outside(one.from));
            moveLocal(element, place, one.animationTime).after(one.delayTime).ease(one.easeType);
        }
        if (one.animationType != Kind::position) {
            Vec2 scale = element->localScale();
            element->setLocalScale(one.fromScale);
            scaleTo(element, scale, one.animationTime).after(one.delayTime).ease(one.easeType);
        }
    }
}

void PanelEntrance::disabled() {
    for (auto& one : elements)
        if (one.element) motion::finishAll(one.element);
}
