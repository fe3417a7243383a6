#pragma once
#include "engine/visual.h"

/// Puts everything below it on one layer of the draw list.
class LayerChange : public Component {
public:
    COMPONENT(LayerChange, Component, sortingLayerName)
    Layer sortingLayerName;
    void started() override { moveToLayer(this, sortingLayerName); }
};

/// Lies in front of its neighbours while the finger holds it.
class LayerChangeOnTap : public Component {
public:
    COMPONENT(LayerChangeOnTap, Component, orderIncrementValue)
    int orderIncrementValue = 500;
    void pressed() override { shiftOrder(this, orderIncrementValue); }
    void released() override { shiftOrder(this, -orderIncrementValue); }
};
