#pragma once
#include "engine/object.h"

/// Several places, one group each below this object, of which one or none is shown. Any other can take over.
class Places : public Component {
public:
    COMPONENT(Places, Component)
    /// The one dims while the other lights up. -1 is none.
    void goTo(int place);
    std::string mistakeInScene() const override;
};
