#pragma once
#include "world/movable.h"

/// A chick that runs after its hen while the child carries her, and as soon as she is too far away. Beside its `Movable`: carried
/// or seated itself, it stays.
class FollowHen : public Component {
public:
    COMPONENT(FollowHen, Component, hen, speed, gap, flip, jumpForceX, jumpForceY)
    Ref<Movable> hen;
    float speed = 2;
    float gap = 0;      ///< how near it gets to her, so that several do not end in one place
    bool flip = false;  ///< its picture looks to the left
    float jumpForceX = 1, jumpForceY = 3;

    /// 1 to the right, -1 to the left.
    void jumpAhead(int direction);
    void frame() override;

private:
    void run(bool runs);
    bool isRunning = false;
};
