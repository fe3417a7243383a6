#include "core/unused/hidden_hint.h"

#include "core/hint_hand/sliding_hand.h"
#include "core/motion/sprite_animation.h"

void HiddenHint::enableObject() {
    if (isPositionUpdatable) setPosition(place);
    if (auto sprite = get<Sprite>()) sprite->setOn(true);
    if (auto pulse = get<SpriteAnimation>(); pulse && animationType == SCALE) pulse->setOn(true);
    if (auto hand = get<SlidingHand>(); hand && animationType == DRAG) hand->setOn(true);
}
