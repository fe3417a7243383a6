#pragma once
#include "engine/game.h"

namespace colouring_studio {

/// A hand that asks for a touch: in the beginning, and whenever the child has touched nothing for a while.
class TapHint : public Component {
public:
    COMPONENT(TapHint, Component, hand, patience, touch)
    Ref<Object> hand;
    float patience = 7;  ///< seconds
    float touch = 0;     ///< seconds that a touch lasts at least, where a mere tap leads nowhere

    void created() override;
    void frame() override;

private:
    float waited = 0, touched = 0;
};

}  // namespace colouring_studio
