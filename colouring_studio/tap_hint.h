#pragma once
#include "engine/game.h"

namespace colouring_studio {

/// A hand that asks for a touch: in the beginning, and whenever the child has touched nothing for a while.
class TapHint : public Component {
public:
    COMPONENT(TapHint, Component, hand, patience)
    Ref<Object> hand;
    float patience = 7;  ///< seconds

    void created() override;
    void frame() override;

private:
    float waited = 0;
};

}  // namespace colouring_studio
