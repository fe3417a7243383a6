#pragma once
#include "world/movable.h"

/// A chick that runs after its hen while the child carries her, and as soon as she is too far away; else it looks at her. Beside
/// its `Movable`: carried or seated itself, it stays.
class FollowHen : public Component {
public:
    COMPONENT(FollowHen, Component, hen, speed, gap, jumpSpeed)
    OPERATIONS(FollowHen, jump)
    Ref<Movable> hen;
    float speed = 2;
    float gap = 0;  ///< how near it gets to her, so that several do not end in one place
    Vec2 jumpSpeed{1.5f, 3};

    /// To the side of -1 or 1.
    void jump(int side);
    void frame() override;

private:
    /// How far she is away, to the right. On its own head she is with it, wherever it looks.
    float wayToHen() const;
    void run(bool runs);
    bool isRunning = false;
};
