#pragma once
#include "engine/interface/button.h"

namespace nail_salon {

/// What the child chooses from, as buttons. The chosen one has a mark.
class Choices : public Component {
public:
    COMPONENT(Choices, Component, button)
    Ref<Object> button;  ///< copied for each; its child `View/Thing` shows what it gives

    /// One for each picture. A tap tells its number.
    void offer(const std::vector<Picture>& pictures, const std::function<void(int)>& choose);
    void mark(int index);
};

}  // namespace nail_salon
