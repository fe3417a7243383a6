#pragma once
#include "engine/object.h"

/// Calls an operation by its name when it is tapped, on a new component of the named class.
class ZB_Button : public Component {
public:
    COMPONENT(ZB_Button, Component, className, methodName)
    std::string className, methodName;
    void released() override;
};
