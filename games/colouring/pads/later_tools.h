#pragma once
#include "engine/object.h"

/// On a button: a page begins without these tools, so that a child sees its colours first. The button brings them, and goes.
class LaterTools : public Component {
public:
    COMPONENT(LaterTools, Component, tools)
    OPERATIONS(LaterTools, bring)
    std::vector<Ref<Object>> tools;

    void bring();
    void putAway() { show(false); }

private:
    void show(bool areShown);
};
