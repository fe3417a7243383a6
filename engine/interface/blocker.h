#pragma once
#include "engine/object.h"

/// Keeps touches away from what lies behind.
class Blocker : public Component {
public:
    COMPONENT(Blocker, Component)
    void pressed() override {}
};
