#pragma once
#include "engine/game.h"

/// For code that asks each frame whether the finger is swiping to a side. It stays true until the finger lifts.
class Swipe : public Component {
public:
    COMPONENT(Swipe, Component, swipeDistance, enableSwipe)
    float swipeDistance = 150;  ///< more pixels than this
    bool enableSwipe = false;
    bool swipeLeft = false, swipeRight = false;

    void frame() override;
};
