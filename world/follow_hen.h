#pragma once
#include "world/movable.h"

/// A chick that runs after its hen while the child carries her, and as soon as she is too far away; else it looks at her. Beside
/// its `Movable`: carried or seated itself, it stays.
class FollowHen : public Component {
public:
    COMPONENT(FollowHen, Component, hen, speed, gap)
    Ref<Movable> hen;
    float speed = 2;
    float gap = 0;  ///< how near it gets to her, so that several do not end in one place
    void frame() override;

private:
    void run(bool runs);
    bool isRunning = false;
};
