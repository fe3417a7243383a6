/*
 * Switches on a hint after moving it if asked: its sprite whatever the type, the pulse for SCALE,
 * the hand for DRAG, each if it is there.
 */
#include "core/motion/anim_controller.h"

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/hand_drag.h"
#include "core/motion/sprite_animation.h"

void AnimController::EnableObject() {
    if (isPositionUpdatable) setPosition(GameManager::instance->scaleTutorialPos);
    if (auto sprite = get<Sprite>()) sprite->setOn(true);
    if (auto pulse = get<SpriteAnimation>(); pulse && animationType == SCALE) pulse->setOn(true);
    if (auto hand = get<HandDrag>(); hand && animationType == DRAG) hand->setOn(true);
}
