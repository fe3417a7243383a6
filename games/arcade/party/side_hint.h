#pragma once
#include "engine/object.h"

/// Shows one side where to touch: at first, and whenever that side has rested for a while.
class SideHint : public Component {
public:
    COMPONENT(SideHint, Component, places)
    std::vector<Ref<Object>> places;  ///< one of them

    void begin();
    void end();
    void frame() override;
    void endRest() { rest = 0; }
    /// The side plays. True if the hand was there.
    bool touched();
    bool isShown() const { return bool(hand); }

private:
    void show();
    Ref<Object> hand;
    float rest = 0;  ///< seconds
};
