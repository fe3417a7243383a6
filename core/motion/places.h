#pragma once
#include "engine/object.h"

/// Several places, one group each below this object, of which the scene shows one. Any other can take over.
class Places : public Component {
public:
    COMPONENT(Places, Component)
    /// The one dims while the other lights up.
    void goTo(int place);
    std::string mistakeInScene() const override;
};
