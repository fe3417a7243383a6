/*
 * Marks its object as lasting as soon as it is created, so adding the component is enough.
 */
#pragma once
#include "engine/game.h"

/// Outlives scene changes.
class DoNotDestroy : public Component {
public:
    COMPONENT(DoNotDestroy, Component)
    void created() override { object().makeLasting(); }
};
