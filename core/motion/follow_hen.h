#pragma once
#include "engine/animator.h"
#include "engine/body.h"

/// Knows whether a finger holds its object.
class Holdable : public Component {
public:
    COMPONENT(Holdable, Component)
    bool isClick = false;
    void pressed() override { isClick = true; }
    void released() override { isClick = false; }
};

/// A chick that runs after its hen while the child carries her.
class FollowHen : public Component {
public:
    COMPONENT(FollowHen, Component, hen, speed, flip, chickAnimator, jumpForceX, jumpForceY)
    Ref<Holdable> hen;
    float speed = 2;
    bool flip = false;  ///< its picture looks to the left
    Ref<Animator> chickAnimator;
    float jumpForceX = 1, jumpForceY = 3;

    /// 1 to the right, -1 to the left.
    void jumpAhead(int direction);
    void frame() override;
};
