#pragma once
#include "engine/object.h"

/// Calls an operation by its name when it is tapped, on a new component of the named class.
class OperationButton : public Component {
public:
    COMPONENT(OperationButton, Component, className, methodName)
    std::string className, methodName;
    void released() override;
};
