#pragma once
#include "engine/panel.h"

/// Friends beside the game, each right below this object and placed from an edge of the view. Where that edge would cut one of
/// them, it stays away.
class SideGuests : public ViewBound {
public:
    COMPONENT(SideGuests, Component)
    void follow() override;

private:
    float width = 0;  ///< of the screen, when they were placed
};
