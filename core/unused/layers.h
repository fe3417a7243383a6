#pragma once
#include "engine/group.h"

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

/// Raises the pictures below it in the draw list, and on demand the ranges of masks, which also go to a layer.
class SortingOrderSet : public Component {
public:
    COMPONENT(SortingOrderSet, Component, incrementOrderValue, resetCustomRangeAlso, layerName)
    int incrementOrderValue = 0;
    bool resetCustomRangeAlso = false;
    Layer layerName{"UI"};
    void created() override;
};

/// Movements and buttons send pictures to one of two layers.
class LayerSwitch : public Component {
public:
    COMPONENT(LayerSwitch, Component, go, layerName, layerName2)
    OPERATIONS(LayerSwitch, layerUp, layerDown)
    Ref<Object> go;
    Layer layerName, layerName2;
    void layerUp() { moveToLayer(go, layerName); }
    void layerDown() { moveToLayer(go, layerName2); }
};
